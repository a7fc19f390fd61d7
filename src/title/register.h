#pragma once

// Makes the components of the title known to templates.
void RegisterTitleComponents();
