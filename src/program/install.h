#pragma once

// Registers the components of every folder and sets every port. The game and the tools that read its content begin with
// this call.
void InstallAll();
