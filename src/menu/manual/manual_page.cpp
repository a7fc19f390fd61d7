#include "menu/manual/manual_page.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

#include "core/audio/play_sound.h"
#include "core/input/tulvik_touch_manager.h"
#include "core/packages/pool_resources.h"
#include "engine/base/objects/world.h"
#include "engine/base/text/log.h"
#include "menu/options/option_row.h"
#include "rules/game.h"
#include "tables/Manual.h"
#include "tables/ManualCategory.h"
#include "tables/ManualCategoryLabel.h"
#include "tables/ManualImage.h"
#include "tables/SystemStringLabel.h"

using Text = SystemStringLabel;

namespace {

constexpr SELabel pageSound = SELabel::SE_SYSTEM_006;
constexpr float swipeDistance = 100;  // a swipe must be longer than this
constexpr std::string_view pageWindow = "UI_img_com_9windowbase";

const db::ManualCategory& CategoryOfRow(int index) { return Rules::Row(static_cast<ManualCategoryLabel>(index + 1)); }

}  // namespace

void UIManualPage::Initialize() {
    for (const auto& label : textList)
        if (const auto* row = Excel::I()->GetDataManual(label->GetObject().Name(), false))
            GlobalDefine::LabelSetText(label, row->ManualText);

    for (const auto& image : imageList) {
        const auto* row = Excel::I()->GetDataManualImage(image->GetObject().Name(), false);
        if (!row) continue;
        // This finds the pictures of the package "manual_image" too.
        const SpritePtr jp = GlobalParam::I()->GetSystemAtlas01(row->FileName[0]);
        const SpritePtr en = GlobalParam::I()->GetSystemAtlas01(row->FileName[1]);
        if (!jp || !en) Log::Error("マニュアル画像が見つかりませんでした[{}]", image->GetObject().Name());
        GlobalDefine::SetLaunguageImage(image, jp, en);
    }
}

void Menu_State_Manual::Build() {
    arrorButtonL->SetCallback({this, &Menu_State_Manual::OnPage}, -1);
    arrorButtonR->SetCallback({this, &Menu_State_Manual::OnPage}, 1);
    tulvikTouchManager::I()->TouchStart.Add({this, &Menu_State_Manual::OnTouchStart});
    tulvikTouchManager::I()->TouchEnd.Add({this, &Menu_State_Manual::OnTouchEnd});
    m_ListView.Add(manualList);
    m_PageView.Add(pageUIAnimation);
}

void Menu_State_Manual::Open() {
    SetHeader(Text::SCENE_TITLE_MANUAL);
    const auto bind = [this](int index, Object& row, const UIScrollEquipList::RowTap& tap) {
        row.GetComponent<UIScrollOptionListChild>()->UpdateParamManual(CategoryOfRow(index).ManualCategoryName, index,
                                                                       manualList->Selected(), tap);
    };
    manualList->Initialize(ManualCategoryLabel::Num - 1, Text::LABEL_LIST_MANUAL,
                           {.bind = bind, .confirm = [this](int index) { OpenCategory(index); }});
    manualList->Select(0);
    ShowList();
}

void Menu_State_Manual::ShowList() {
    m_TouchPos.reset();
    SetGuide(Text::ANNOUNCE_MANUAL01);
    SetView(m_ListView);
}

void Menu_State_Manual::OpenCategory(int index) {
    PlaySound(Sound::confirm);
    m_PageList.clear();
    for (const std::string& name : CategoryOfRow(index).Page)
        if (!name.empty()) m_PageList.push_back(name);
    if (m_PageList.empty()) return Log::Error("Chapter {} of the manual has no pages", index + 1);

    for (const auto& arrow : {arrorButtonL, arrorButtonR}) arrow->SetActive(m_PageList.size() > 1);
    CreatePage(0);
    SetGuide(Text::ANNOUNCE_MANUAL02);
    SetView(m_PageView);
}

void Menu_State_Manual::CreatePage(int page) {
    const int count = static_cast<int>(m_PageList.size());
    m_TouchPos.reset();
    m_Page = (page + count) % count;
    pageNumberText->SetText(fmt::format("{} / {}", m_Page + 1, count));
    DestroyPage();
    m_ManualPageObject = Pool_Resources::I().Load2Create("menu", m_PageList[m_Page], pageParent);
    if (auto* content = m_ManualPageObject ? m_ManualPageObject->GetComponent<UIManualPage>() : nullptr)
        content->Initialize();
}

void Menu_State_Manual::DestroyPage() {
    if (m_ManualPageObject) World::Current().Destroy(m_ManualPageObject);
    m_ManualPageObject = nullptr;
}

void Menu_State_Manual::OnPage(int direction) {
    PlaySound(pageSound);
    CreatePage(m_Page + direction);
}

// The window takes no touches while it is hidden or moving, so a hit also means that a page is shown.
void Menu_State_Manual::OnTouchStart(CustomInputEventArgs touch) {
    m_TouchPos.reset();
    if (m_PageList.size() < 2) return;
    const auto isWindow = [](const Object* hit) { return hit->Name() == pageWindow; };
    if (std::ranges::any_of(HitList(touch.Input.ScreenPosition), isWindow)) m_TouchPos = touch.Input.ScreenPosition.x;
}

void Menu_State_Manual::OnTouchEnd(CustomInputEventArgs touch) {
    if (!m_TouchPos) return;
    const float leftwards = *std::exchange(m_TouchPos, std::nullopt) - touch.Input.ScreenPosition.x;
    if (std::abs(leftwards) > swipeDistance) OnPage(leftwards > 0 ? 1 : -1);
}

void Menu_State_Manual::Back() { IsView(m_PageView) ? ShowList() : ChangePage(eMenuState::SYSTEM); }
