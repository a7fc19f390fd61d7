#pragma once

// Makes the components of scripts and their windows known to templates.
void RegisterScriptComponents();

// Answers for scripts towards the frame of every screen.
void ConnectScriptServices();

// Makes the interpreter, which lives as long as the common-system scene. Needs the opened packages and the tables.
void CreateScriptServices();
