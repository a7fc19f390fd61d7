#pragma once

void InstallScript();

// Creates the interpreter, which lives as long as the common-system scene. Needs the opened packages and the tables.
void CreateScriptServices();
