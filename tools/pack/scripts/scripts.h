#pragma once

#include <optional>

#include "scripts/marks.h"
#include "scripts/messages.h"
#include "scripts/script.h"

// Compiles the event scripts of content/scripts into package "scp"; content/scripts/README.md describes their form.
// Spoken lines go into the message tables.
std::vector<Script> CompileScripts(Pack& pack, Tables& tables, const MapMarks& marks = {});

// One of them, named like its row of the table Scp. Nothing when a line is wrong.
std::optional<Script> CompileScript(Pack& pack, Tables& tables, Messages& messages, std::string name,
                                    std::string_view text, const MapMarks& marks = {});
