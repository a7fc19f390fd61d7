#pragma once

// Makes the widgets known to templates.
void RegisterUiComponents();
