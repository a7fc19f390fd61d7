#include "ui/entry/ui_name_entry.h"

#include <algorithm>
#include <string_view>

#include "core/audio/play_sound.h"
#include "engine/base/text/language.h"
#include "engine/base/text/text_values.h"
#include "rules/game.h"
#include "tables/SystemString.h"
#include "tables/SystemStringLabel.h"

using Text = SystemStringLabel;

namespace {

constexpr auto space = Text::BUTTON_KEYBOARD_06_07;

// The characters of a key: variants a, b, c and d, or NONE.
using Key = std::array<Text, 4>;
using Table = std::array<Key, UINameEntry::keyCount>;

std::string_view VariantsOf(int table, int row, int column) {
    if (table > 1) return "a";
    switch (column) {
        case 2:
            return row < 3 ? "ad" : "a";
        case 4:
            return "abc";
        case 6:
            return row == 2 ? "abd" : "ab";
        case 7:
        case 8:
            return "ab";
        case 9:
            return table == 1 && row == 2 ? "abd" : "ad";
        default:
            return "a";
    }
}

// Their texts are consecutive: row by row, key by key, variant by variant.
std::array<Table, 4> MakeTables() {
    std::array<Table, 4> tables{};
    int next = Text::BUTTON_KEYBOARD_TEXTTYPE01_01_01;
    for (int table = 0; table < 4; ++table)
        for (int key = 0; key < UINameEntry::keyCount; ++key)
            for (const char variant : VariantsOf(table, key / 10, key % 10))
                tables[table][key][variant - 'a'] = static_cast<Text>(next++);
    return tables;
}

const std::array<Table, 4>& Tables() {
    static const auto tables = MakeTables();
    return tables;
}

// Japanese begins with the two kana tables, other languages with the Latin ones.
int TableOf(int category) { return CurrentLanguage() == Language::JP ? category : (category + 2) % 4; }
bool HasVariants(int table) { return table < 2; }

struct KeyPlace {
    int table = -1, key = 0, variant = 0;
};

template <class Match>
KeyPlace Find(const Match& match) {
    for (int table = 0; table < 4; ++table)
        for (int key = 0; key < UINameEntry::keyCount; ++key)
            for (int variant = 0; variant < 4; ++variant) {
                const Text letter = Tables()[table][key][variant];
                if (letter != Text::NONE && match(letter)) return {table, key, variant};
            }
    return {};
}

const std::string& Face(Text letter) { return Rules::Row(letter).text.Text(); }

bool IsSeen(Text letter) { return letter != Text::NONE && Face(letter) != " " && Face(letter) != "　"; }

}  // namespace

void UINameEntry::OnAwake() {
    nameText->tags = false;
    for (int key = 0; key < keyCount; ++key)
        m_Rows[key / 10][key % 10]->SetCallback({this, &UINameEntry::OnButton}, key);
    for (int no = 0; no < 6; ++no) buttonSetSystem[no]->SetCallback({this, &UINameEntry::OnSystemButton}, no);
}

// Characters that no key has are left out.
void UINameEntry::Initialize(const std::string& selectName, GlobalDefine::CallbackDefault ok_callback) {
    m_Callback = std::move(ok_callback);
    m_SaveName = selectName;
    m_SetNames.fill(Text::NONE);
    m_NowPos = 0;
    for (const std::string_view letter : SplitLetters(selectName)) {
        const KeyPlace place = Find([&](Text candidate) { return Face(candidate) == letter; });
        if (place.table >= 0)
            Add(Tables()[place.table][place.key][place.variant]);
        else if (letter == Face(space))
            Add(space);
    }
    GlobalDefine::LabelSetText(nameLabel, Text::BOX_NAME);
    for (int no = 0; no < 6; ++no) buttonSetSystem[no]->SetText(static_cast<Text>(Text::BUTTON_KEYBOARD_06_01 + no));
    Redraw();
}

void UINameEntry::SelectCategory(UIButtonBase::CallbackSelectID callback) {
    uiListCategory->Initialize(4, 0, std::move(callback));
    for (int i = 0; i < 4; ++i)
        uiListCategory->SetText(i, static_cast<Text>(Text::BUTTON_CATEGORY_TEXTTYPE01 + TableOf(i)));
    uiListCategory->SetSelectEffect(category, true);
    const UIAnimationController& clips = uiListCategory->uiAnimation;
    if (clips.GetAnimationPlayType() == eUIAnimationPlayType::END) clips.StartAnimation(eUIAnimationPlayType::START);
}

void UINameEntry::UpdateButtonText() {
    const int table = TableOf(category);
    for (int key = 0; key < keyCount; ++key) m_Rows[key / 10][key % 10]->SetText(Tables()[table][key][0]);
    for (int no = 0; no < 3; ++no) buttonSetSystem[no]->SetActive(HasVariants(table));
    SystemButtonUpdate();
}

int UINameEntry::LastLetter() const {
    return m_SetNames[m_NowPos] != Text::NONE || m_NowPos == 0 ? m_NowPos : m_NowPos - 1;
}

void UINameEntry::SystemButtonUpdate() {
    const Text last = m_SetNames[LastLetter()];
    const KeyPlace place = Find([last](Text letter) { return letter == last; });
    for (int variant = 1; variant < 4; ++variant)
        buttonSetSystem[variant - 1]->SetInterractable(place.table >= 0 && HasVariants(place.table) &&
                                                       Tables()[place.table][place.key][variant] != Text::NONE);
    buttonSetSystem[4]->SetInterractable(m_NowPos > 0);
    buttonSetSystem[5]->SetInterractable(std::ranges::any_of(m_SetNames, IsSeen));  // a blank name leaves blank buttons
}

void UINameEntry::Redraw() {
    SystemButtonUpdate();
    nameText->SetText(GetSettingName());
}

void UINameEntry::Add(Text letter) {
    m_SetNames[m_NowPos] = letter;
    m_NowPos = std::min(m_NowPos + 1, nameLength - 1);
}

void UINameEntry::OnButton(int no) {
    PlaySound(Sound::confirm);
    Add(Tables()[TableOf(category)][no][0]);
    Redraw();
}

void UINameEntry::OnSystemButton(int no) {
    if (no == 5) return m_Callback();
    if (no < 3) return ChangeVariant(no + 1);
    PlaySound(no == 4 ? Sound::cancel : Sound::confirm);
    no == 4 ? Delete() : Add(space);
    Redraw();
}

void UINameEntry::Delete() {
    m_NowPos = LastLetter();
    m_SetNames[m_NowPos] = Text::NONE;
}

// Choosing the same variant again restores the plain character.
void UINameEntry::ChangeVariant(int variant) {
    Text& last = m_SetNames[LastLetter()];
    const KeyPlace place = Find([last](Text letter) { return letter == last; });
    if (place.table < 0) return;
    PlaySound(Sound::confirm);
    const Key& key = Tables()[place.table][place.key];
    if (key[variant] != Text::NONE) last = last == key[variant] ? key[0] : key[variant];
    Redraw();
}

std::string UINameEntry::GetSettingName() const {
    std::string name;
    for (const Text letter : m_SetNames)
        if (letter != Text::NONE) name += Face(letter);
    return name;
}
