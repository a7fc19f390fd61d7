#pragma once

// Hides the device's status and navigation bars, where it has such.
namespace SetSystemUiVisibility {

void SetParam();
int GetSdkInt();  // the device's system level, -1 where it is none of that kind
void setSystemUiVisibility(int value);
void setSystemBarsBehavior(int value);

}  // namespace SetSystemUiVisibility
