#pragma once

// Registers the components and the script commands of this folder and sets the ports that it provides.
void InstallScript();

// Creates the interpreter, which lives as long as the common-system scene. Needs the opened packages and the tables.
void CreateScriptServices();
