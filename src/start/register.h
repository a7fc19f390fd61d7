#pragma once

// Makes the components of the first scenes known to templates.
void RegisterStartComponents();
