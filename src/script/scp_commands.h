#pragma once

// The commands that need nothing from the folders above. Each function adds its handlers to their families.
void AddFlowCommands();
void AddPictureCommands();
void AddRewardCommands();
void AddSceneCommands();
void AddSoundAndFadeCommands();
void AddTalkCommands();
