#include "core/publisher/vorna_toiawase.h"

#include "core/common/system_define.h"
#include "core/publisher/open_page.h"

// The inquiry page takes the place of a mail program, which a desktop may not have.
void Vorna_Toiawase::Otoiawase() {
    if (!SystemDefine::I().GetSystemDefineData("VORNA_LIB_DISABLE")) OpenPage(BuildSettings::I().supportUrl);
}
