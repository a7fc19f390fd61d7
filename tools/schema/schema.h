#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

// The tables as content/schema describes them, one text file a table:
//
//     # What the table is.
//
//     labels                            names of the rows, the first for "nothing"; # is the row's number
//         NONE ITEM_BOTTLE_{S,M,L} ITEM_CARD_{01..09}
//     labels KindLabel                  a further enum that is no table
//         NONE GOOD BAD
//
//     columns                           name, type[length], what values may be, # a comment
//         IconName  string in atlas     names a file of that package; a path counts by its last part
//         Power     int[2] 0..100       ends may be left out
//         Name      text 1..            must be given; so may a file, a label or a list
//         Skill     SkillLabel[]        as long as the row needs; [level] has one entry a skill level
namespace schema {

struct Labels {
    std::string type;  // ItemLabel
    std::vector<std::string> names;
};

struct Column {
    std::string name, type, remark;
    int length = single;
    std::string package;
    std::optional<double> least, most;

    static constexpr int single = 0, open = -1, perLevel = -2;
};

struct Table {
    std::string name, remark;
    Labels labels;
    std::vector<Labels> furtherEnums;
    std::vector<Column> columns;
};

// All tables in the order in which the game loads them. Mistakes go to `problems`, as "file:line: what is wrong".
std::vector<Table> Read(const std::filesystem::path& folder, std::vector<std::string>& problems);

}  // namespace schema
