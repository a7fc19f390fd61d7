#pragma once

// Makes the widgets known to templates.
void RegisterUiComponents();

// Answers for the bars and the dialog towards the frame of every screen.
void ConnectUiServices();
