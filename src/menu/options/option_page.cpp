/*
 * Builds the options list and connects each row's control to the shared OptionData. The list calls
 * back with a row index, which is cast to the row type and selects both the captions and the
 * control. A choice writes its option and then calls UpdateCall on the list, while a slider writes
 * and applies its value without that. The page has two views, the list and the stick adjustment,
 * and Back leaves the second before it leaves the page. StoreOptions saves on the way out, whereas
 * OnHome loads the saved options again.
 */
#include "menu/options/option_page.h"

#include "core/audio/play_sound.h"
#include "core/audio/sound_manager.h"
#include "core/game/game_system.h"
#include "core/game/global_static_param.h"
#include "core/game/save_failure.h"
#include "core/scenes/mmenu.h"
#include "menu/options/option_row.h"
#include "saving/m_save_load.h"
#include "tables/SystemStringLabel.h"
#include "ui/bars/key_announce_button_manager.h"
#include "ui/dialog/standard_dialogs.h"

using Text = SystemStringLabel;
using Row = eOptionListType;

namespace {

constexpr int rowCount = static_cast<int>(Row::MAX);
// The options hold the slider's step itself, from 0 to 10. BindSlider divides by this to get a
// share, so step 7 becomes 0.7.
constexpr int sliderMax = 10;

struct Caption {
    Text name = Text::NONE, remark = Text::NONE;
};
// Indexed by the row number, so the order must match eOptionListType. The empty entry belongs to
// MINIMAP_TYPE_TMP and keeps the later captions in line with their rows.
constexpr std::array<Caption, rowCount> captions{{
    {Text::TEXT_OPTION_LANGUAGE},
    {Text::TEXT_OPTION_CONTROL},
    {Text::TEXT_OPTION_PADVIEW, Text::TEXT_OPTION_PADVIEW_SUB},
    {Text::TEXT_OPTION_PADSIZE, Text::TEXT_OPTION_PADVIEW_SUB},
    {Text::TEXT_OPTION_PADPOSITION, Text::TEXT_OPTION_PADPOSITION_SUB},
    {Text::TEXT_OPTION_BGM},
    {Text::TEXT_OPTION_SE},
    {Text::TEXT_OPTION_VIBRATION},
    {Text::TEXT_OPTION_QUALITY, Text::TEXT_OPTION_QUALITY_SUB},
    {Text::TEXT_OPTION_MAPDESIGN},
    {},
    {Text::TEXT_OPTION_MAPCOLLAR, Text::TEXT_OPTION_MAPCOLLAR_SUB},
    {Text::TEXT_OPTION_MAPALPHA},
}};
constexpr std::array mapDesigns{Text::TEXT_OPTION_MAPDESIGN_01, Text::TEXT_OPTION_MAPDESIGN_02};
constexpr std::array mapColors{Text::BUTTON_MAPCOLLAR_01, Text::BUTTON_MAPCOLLAR_02, Text::BUTTON_MAPCOLLAR_03,
                               Text::BUTTON_MAPCOLLAR_04, Text::BUTTON_MAPCOLLAR_05};

OptionData& Options() { return GlobalStaticParam::OptionData(); }
bool IsOpenedByTitle() { return GlobalParam::I()->optionBackFunc == eOptionBackFunc::MENU_END; }

// View and size need the stick mode; the position also needs a stick that is not FREE. In another
// pad mode all three rows are disabled.
bool IsDisabled(Row row) {
    const bool hasStick = Options().padMode == PAD_MODE::JOY_STICK;
    if (row == Row::PAD_POS) return !hasStick || Options().joyStickType == JOYSTICK_TYPE::FREE;
    return !hasStick && (row == Row::PAD_VIEW || row == Row::PAD_SIZE);
}

void SetVibration(int choice) {
    // Written before the call, so that SetVibration already finds the new choice in the options.
    Options().Vibration = static_cast<eOptionParam_OnOff>(choice);
    GameSystem::I()->SetVibration(100);
}

// Calls `done` at once, or when the player has dismissed the notice of a failure.
void StoreOptions(const Callback<>& done = {}) {
    // Choosing a GAME_MODE writes only the option, and this call follows when the page is left. It
    // comes before the save, so it happens even if the save fails.
    GameSystem::I()->SetAppQualityLevel();
    if (MSaveLoad::SystemSaveSilently()) return done();
    PlaySound(Sound::cancel);
    const qLanguageText text = SaveFailure("設定を保存できませんでした。", "The options could not be saved.");
    ShowNotice(text.ja, text.en, done);
}

}  // namespace

void Menu_State_Option::Build() {
    GlobalDefine::LabelSetText(joyStickAnnounceText, Text::ANNOUNCE_OPTION02);
    joyStickButton->SetText(Text::BUTTON_INITIALIZE);
    joyStickPosition->Initialize(*joyStickButton);
    m_ListView.Add(optionList);
    m_StickView.Add(joyStickAnnounceAnimation, joyStickButton, joyStickAnimation);
}

void Menu_State_Option::Open() {
    SetHeader(Text::SCENE_TITLE_OPTION, {.mainParam = !IsOpenedByTitle()});
    SetGuide(Text::ANNOUNCE_OPTION01);
    // A language choice takes effect at once, so the old one is kept here for OnHome to return to.
    m_LanguageAtOpening = GlobalStaticParam::GetSaveLanguage();

    const auto bind = [this](int index, Object& object, const UIScrollEquipList::RowTap& tap) {
        auto& row = *object.GetComponent<UIScrollOptionListChild>();
        const auto type = static_cast<Row>(index);
        // This must come before BindControl, because it stores the disabled state that the
        // controls read. Index 2, for example, is PAD_VIEW and takes the third caption with its
        // remark.
        row.UpdateParam(IsDisabled(type), captions[index].name, captions[index].remark, index, optionList->Selected(),
                        tap);
        BindControl(type, row);
    };
    optionList->Initialize(rowCount, Text::LABEL_LIST_OPTION, {bind});
    optionList->Select(0);
    SetView(m_ListView);
}

// Wraps a choice in the steps that the boxes share. UpdateCall comes last, so that whatever it
// refreshes reads the new value: a new pad mode, for instance, changes which pad rows are
// disabled.
Callback<int> Menu_State_Option::Choosing(std::function<void(int choice)> apply) {
    return {this, [this, apply = std::move(apply)](int choice) {
                PlaySound(Sound::confirm);
                apply(choice);
                optionList->UpdateCall();
            }};
}

// The option is captured by reference and written when the player chooses, long after this
// returns. It must therefore outlive the callback and can never be a local. Choice 1 becomes the
// enumerator whose value is 1.
Callback<int> Menu_State_Option::Writing(auto& option) {
    return Choosing([&option](int choice) { option = static_cast<std::remove_cvref_t<decltype(option)>>(choice); });
}

void Menu_State_Option::BindSlider(UIScrollOptionListChild& row, int& option, void (*apply)(float share)) {
    const auto slide = [&option, apply](int value, bool play_se) {
        // A slider that reports the same step again stops here, without a sound or a second apply.
        // Going from 4 to 5 stores 5 and passes 0.5 to `apply`, if there is one.
        if (std::exchange(option, value) == value) return;
        if (play_se) PlaySound(Sound::confirm);
        if (apply) apply(static_cast<float>(value) / sliderMax);
    };
    // No other row is drawn from a slider's option, so this path needs no UpdateCall.
    row.UpdateParamSlider(option, 0, sliderMax, {this, slide});
}

void Menu_State_Option::BindControl(Row type, UIScrollOptionListChild& row) {
    OptionData& options = Options();
    // For options with two values. The option's own number picks the ticked box, so the captions
    // must stand in the order of the enum.
    const auto either = [&](Text first, Text second, auto& option) {
        row.UpdateParamCheckBox(first, second, static_cast<int>(option), Writing(option));
    };
    switch (type) {
        case Row::LANGUAGE:
            // The language is changed through SwitchLanguage and not by a plain write, and OnHome
            // undoes it the same way.
            return row.UpdateParamCheckBox(Text::TEXT_OPTION_LANGUAGE_01, Text::TEXT_OPTION_LANGUAGE_02,
                                           static_cast<int>(GlobalStaticParam::language()), Choosing([](int no) {
                                               GlobalStaticParam::SwitchLanguage(static_cast<Language>(no));
                                           }));
        case Row::PAD_TYPE:
            return either(Text::TEXT_OPTION_CONTROL_01, Text::TEXT_OPTION_CONTROL_02, options.padMode);
        case Row::PAD_VIEW:
            return either(Text::TEXT_OPTION_PADVIEW_01, Text::TEXT_OPTION_PADVIEW_02, options.joyStickType);
        case Row::PAD_SIZE:
            return either(Text::TEXT_OPTION_PADSIZE_01, Text::TEXT_OPTION_PADSIZE_02, options.padSize);
        case Row::PAD_POS:
            return row.UpdateParamButton(Text::BUTTON_ADJUST, {this, &Menu_State_Option::OnAdjustStick});
        case Row::BGM:
            return BindSlider(row, options.BgmVal, [](float share) { SoundManager::I()->SetBGMVolume(share); });
        case Row::SE:
            return BindSlider(row, options.SeVal, [](float share) { SoundManager::I()->SetSEVolume(share); });
        case Row::VIB:
            return row.UpdateParamCheckBox(Text::TEXT_OPTION_VIBRATION_01, Text::TEXT_OPTION_VIBRATION_02,
                                           static_cast<int>(options.Vibration), Choosing(SetVibration));
        case Row::GAME_MODE:
            return either(Text::TEXT_OPTION_QUALITY_01, Text::TEXT_OPTION_QUALITY_02, options.GameMode);
        case Row::MINIMAP_TYPE:
            // The colour is passed too because the row's pictures depend on it, so this row has to
            // be bound again after a new colour is chosen.
            return row.UpdateParamMiniMap(mapDesigns, options.miniMapViewType, options.miniMapColor,
                                          Writing(options.miniMapViewType));
        case Row::MINIMAP_COLOR:
            return row.UpdateParamColor(mapColors, options.miniMapColor, Writing(options.miniMapColor));
        case Row::MINIMAP_ALPHA:
            return BindSlider(row, options.miniMapAlpha);
        // MINIMAP_TYPE_TMP ends here: its canvas is switched off, but it still counts as a row of
        // the list.
        default:
            return row.SetCanvasActive(false);
    }
}

void Menu_State_Option::OnAdjustStick() {
    PlaySound(Sound::confirm);
    KeyAnnounceButtonManager::I()->EndKeyButton();
    // Loaded before the view changes, so the stick already has its stored place and size when it
    // appears.
    joyStickPosition->SetActive(true);
    SetView(m_StickView);
}

void Menu_State_Option::Back() {
    if (IsView(m_StickView)) {
        // This only copies the position into the options. The save waits until the page itself is
        // left.
        joyStickPosition->SetActive(false);
        SetGuide(Text::ANNOUNCE_OPTION01);
        SetView(m_ListView);
    } else if (IsOpenedByTitle()) {
        // Ending the menu is handed over as the callback, so a notice of a failed save is
        // dismissed first.
        StoreOptions({this, [] { MMenu::EndMenu(); }});  // closing the menu skips OnClosed
    } else {
        ChangePage(eMenuState::SYSTEM);
    }
}

void Menu_State_Option::OnClosed() { StoreOptions(); }

// The language is stored as soon as it is chosen, so reloading the options does not bring the old one back.
void Menu_State_Option::OnHome() {
    PlaySound(Sound::home);
    // Drops the unsaved changes, but what it loads can hold a language chosen on this page, so the
    // switch back has to follow.
    MSaveLoad::SystemLoad();
    GlobalStaticParam::SwitchLanguage(m_LanguageAtOpening);
    MMenu::EndMenu();
}
