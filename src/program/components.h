#pragma once

// Makes the components of every folder known to templates, and connects what folders ask of one another. The game and
// the tools that read its content begin with it.
void RegisterAllComponents();
void ConnectAllServices();
