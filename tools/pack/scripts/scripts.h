#pragma once

#include <optional>

#include "scripts/messages.h"
#include "scripts/script.h"

// Event scripts on their way from content/scripts to package "scp". The form in which they are written stands in
// content/scripts/README.md. The lines that are spoken go into the message tables.
void CompileScripts(Pack& pack, Tables& tables);

// One of them, named like its row of the table Scp. Nothing when a line is wrong.
std::optional<Script> CompileScript(Pack& pack, Tables& tables, Messages& messages, std::string name,
                                    std::string_view text);
