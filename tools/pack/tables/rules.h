#pragma once

#include <string_view>
#include <vector>

#include "tables/csv.h"
#include "tables/sheet.h"

// Rows and columns that follow from a rule and a short list in content/tables/rules, so that nobody types them. The
// sheets may change single cells afterwards.
void FillByRule(Pack& pack, Tables& tables);

// After the sheets: what one table takes from another.
void FillFromOthers(Tables& tables);

// What the above consist of.
void FillLooks(Tables& tables);  // files, colours, categories
void FillEquipment(Pack& pack, Tables& tables);
void FillRunes(Pack& pack, Tables& tables);
void FillWorld(Tables& tables);              // points on maps, from the names of their scenes
void FillMonsters(Tables& tables);           // groups, encounters, arena
void FillShops(Pack& pack, Tables& tables);  // jewel shop, arena, trophies
void PriceEquipment(Tables& tables);
void SortNames(Tables& tables);
void DescribeSkills(Tables& tables);
void ShowWearables(Tables& tables);
void ArmMonsters(Tables& tables);

// Reads a list of content/tables/rules; reports an error and returns an empty one if it is missing.
Csv RuleList(Pack& pack, std::string_view name);
std::string Cell(const Csv& list, const Csv::Row& row, std::string_view heading);
std::vector<int> Numbers(std::string_view words);

// Interpolates from `first` at 0 to `last` at 1.
int Between(double first, double last, double way);
