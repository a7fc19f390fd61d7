#include "saving/install.h"

#include "ports/saving.h"
#include "saving/m_save_load.h"

void InstallSaving() {
    Ports::Saving::AutoSave = MSaveLoad::AutoSave;
    Ports::Saving::Load = MSaveLoad::Load;
    Ports::Saving::SystemSave = MSaveLoad::SystemSave;
    Ports::Saving::SystemLoad = MSaveLoad::SystemLoad;
    Ports::Saving::LoadHeaders = MSaveLoad::ReadHeaders;
    Ports::Saving::TellOfProblems = MSaveLoad::TellOfProblems;
}
