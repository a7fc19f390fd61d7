#pragma once

#include <string>

#include "catalog/tab.h"
#include "tables/EquipLabel.h"

class Session;

// Each starts and ends on the smithy's first screen.
void Craft(Session& session);     // the day's work, as far as the materials go
void OpenShop(Session& session);  // stocks the shelves and ends the day

// Presses the tab and the category of a piece in a list of equipment. Returns that category.
const Catalog::Category& ShowKind(Session& session, const std::string& list, EquipLabel piece, int weaponTab = 0);
