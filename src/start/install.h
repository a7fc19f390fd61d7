#pragma once

// Registers the components of this folder and sets the ports that it provides.
void InstallStart();
