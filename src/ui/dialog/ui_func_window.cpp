#include "ui/dialog/ui_func_window.h"

#include <algorithm>

#include "core/audio/play_sound.h"
#include "core/game/global_param.h"
#include "engine/base/objects/world.h"
#include "rules/drops.h"
#include "rules/game.h"
#include "rules/list_names.h"
#include "rules/m_book.h"
#include "tables/SystemString.h"
#include "tables/SystemStringLabel.h"

using enum eUIAnimationPlayType;

namespace {

constexpr float delayTime = 0.4f, viewTime = 1.7f;  // seconds between two notices, and of each
constexpr float stackStep = 46;                     // units between two of them

float Delta() { return World::Current().clock.Delta(); }

}  // namespace

void UIFuncWindow::Initialize() {
    rectPlacement->place.position = {0, 0, 0};
    targetPosition = 0;
}

void UIFuncWindow::SetNum(int num) {
    numText->SetEnabled(num >= 0);
    numText->SetNumber(num);
}

void UIFuncWindow::SetIcon(std::string_view icon_name, bool new_icon) {
    iconImage->SetEnabled(!icon_name.empty());
    newIcon->SetActive(!icon_name.empty() && new_icon);
    if (!icon_name.empty()) iconImage->SetSprite(GlobalParam::I()->GetSystemAtlas01(icon_name));
}

void UIFuncWindow::StartAnimation(bool end, float wait_time) {
    GetObject().SetActive(true);
    m_Routine.Stop();
    m_Routine = StartRoutine(Run(end, wait_time));
}

void UIFuncWindow::ShowJewels(int num) {
    SetName(SystemStringLabel::TEXT_JEWEL);
    SetNum(num);
    SetIcon(GlobalDefine::JUWEL_ICON, false);
    StartAnimation(true, 1);
}

Routine UIFuncWindow::Run(bool end, float wait_time) {
    const WaitUntil still{[this] { return !uiAnimation.isAnimation(); }};
    uiAnimation.StartAnimation(START);
    co_await still;
    co_await WaitSeconds{wait_time};
    if (!end) co_return;
    uiAnimation.StartAnimation(END);
    co_await still;
}

void UIFuncWindow::Hide() {
    m_Routine.Stop();
    uiAnimation.SkipAnimation(END);
    GetObject().SetActive(false);
}

void UIFuncWindow::Update() {
    float& height = rectPlacement->place.position.y;
    height += (targetPosition - height) / 2;
}

void UIFuncWindowManager::OnAwake() {
    for (int i = 0; i < funcWindowStackMax; ++i)
        if (!TakeFree()) return;
}

// A new one, hidden; null for a broken template.
UIFuncWindow* UIFuncWindowManager::TakeFree() {
    Object* object = World::Current().Instantiate(funcWindowObject, &GetObject());
    auto* window = object ? object->GetComponent<UIFuncWindow>() : nullptr;
    if (!window) return nullptr;
    object->SetLayer(GetObject().Layer());
    object->SetActive(false);
    m_HideList.push_back(window);
    return window;
}

void UIFuncWindowManager::SetParam(SystemStringLabel label, std::string icon_string, int num) {
    SetParam(Rules::Row(label).text, std::move(icon_string), num);
}

void UIFuncWindowManager::SetParam(std::string jp, std::string en, std::string icon_string, int num) {
    SetParam(qLanguageText{std::move(jp), std::move(en)}, std::move(icon_string), num);
}

void UIFuncWindowManager::SetParam(const qLanguageText& languageText, std::string icon_string, int num) {
    m_StackList.push_back({ITEM_TYPE::MAX, 0, languageText, std::move(icon_string), false, num});
}

template <class Label>
void UIFuncWindowManager::Pick(ITEM_TYPE kind, Label label, int num) {
    if (num == 0) return;
    const auto waiting = std::find_if(m_StackList.begin(), m_StackList.end(), [&](const ParamInfo& notice) {
        return notice.kind == kind && notice.label == static_cast<int>(label);
    });
    if (waiting != m_StackList.end()) {
        waiting->num += num;
        return;
    }
    const ListName name = MItem::GetListName(label, false);
    const std::string plus = name.mastered ? "+" : "";
    m_StackList.push_back(
        {kind, label, {name.text->ja + plus, name.text->en + plus}, std::string(name.icon), MBook::GetNew(label), num});
}

void UIFuncWindowManager::GetParts(ItemLabel label, int num) { Pick(ITEM_TYPE::ITEM, label, num); }
void UIFuncWindowManager::GetParts(PartsLabel label, int num) { Pick(ITEM_TYPE::PARTS, label, num); }
void UIFuncWindowManager::GetParts(EquipLabel label, int num) { Pick(ITEM_TYPE::EQUIP, label, num); }
void UIFuncWindowManager::GetParts(RuneLabel label, int num) { Pick(ITEM_TYPE::RUNE, label, num); }

void UIFuncWindowManager::GetParts(PartsPointLabel partsPointLabel) { Rules::Gather(partsPointLabel); }

void UIFuncWindowManager::StopAll() {
    for (const auto& window : m_UseList) window->Hide();
    m_HideList.insert(m_HideList.end(), m_UseList.begin(), m_UseList.end());
    m_UseList.clear();
    m_StackList.clear();
}

void UIFuncWindowManager::Update() {
    const auto ended = std::stable_partition(m_UseList.begin(), m_UseList.end(),
                                             [](const auto& window) { return window->GetActive(); });
    for (auto window = ended; window != m_UseList.end(); ++window) {
        (*window)->GetObject().SetActive(false);
        m_HideList.push_back(*window);
    }
    m_UseList.erase(ended, m_UseList.end());
    if (m_DelayTime > 0) m_DelayTime -= Delta();
    if (!m_StackList.empty() && m_DelayTime <= 0) ShowNext();
}

void UIFuncWindowManager::ShowNext() {
    if (m_HideList.empty() && !TakeFree()) return m_StackList.clear();
    const Ref<UIFuncWindow> window = m_HideList.front();
    m_HideList.erase(m_HideList.begin());
    const ParamInfo notice = std::move(m_StackList.front());
    m_StackList.pop_front();

    window->SetName(notice.text);
    window->SetNum(notice.num);
    window->SetIcon(notice.iconName, notice.newFlag);
    window->Initialize();
    window->GetObject().MoveToFront();
    window->StartAnimation(true, viewTime);
    for (const auto& older : m_UseList) older->targetPosition -= stackStep;
    m_UseList.push_back(window);
    m_DelayTime = delayTime;
}

void UIFrontTopMessageManager::SetParam(SystemStringLabel label) {
    GlobalDefine::LabelSetText(messageWindow.nameText, label);
    messageWindow.uiAnimation->StartAnimation(START, true, true);
    GetObject().MoveToFront();
    m_WaitTime = 2;
    m_Play = true;
    PlaySound(SELabel::SE_SYSTEM_027);
}

void UIFrontTopMessageManager::Update() {
    if (!m_Play || messageWindow.uiAnimation->isAnimation()) return;
    if (m_WaitTime > 0) {
        m_WaitTime -= Delta();
    } else if (messageWindow.uiAnimation->GetAnimationPlayType() == START) {
        messageWindow.uiAnimation->StartAnimation(END);
    } else {
        m_Play = false;
    }
}
