#include "player/checklist.h"

#include "pilot/screens.h"

std::vector<std::string> Checklist::Missing() const {
    std::vector<std::string> missing;
    for (const std::string_view deed : allDeeds)
        if (!m_LastDone.contains(deed)) missing.emplace_back(deed);
    for (const std::string& screen : AllScreens())
        if (!m_Screens.contains(screen)) missing.push_back("see " + screen);
    return missing;
}
