#pragma once

#include <string>
#include <string_view>
#include <vector>

// Every test program watches the log: an error that a test did not expect fails it.

// The next line with exactly this text is wanted; a test whose expected line never comes fails too.
void ExpectError(std::string text);
void ExpectWarning(std::string text);

// Lets errors that contain the text pass, however often they come.
void AllowErrors(std::string part);

// For the rest of the test a warning counts as an error too, unless it is tolerated.
void FailOnWarnings(bool (*isTolerated)(std::string_view text));

// The lines of the running test so far, errors and warnings alike.
const std::vector<std::string>& LoggedLines();
bool WasLogged(std::string_view part);
