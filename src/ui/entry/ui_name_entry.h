#pragma once

#include <array>
#include <string>

#include "ui/lists/ui_list_category.h"

// The keyboard on which a character is named, in seven characters at most. A name is a row of keys, shown in the
// current language; three keys turn the last character into a variant of itself. The screen chooses the category.
class UINameEntry final : public Component {
public:
    static constexpr int nameLength = 7, keyCount = 50;

    void Initialize(const std::string& selectName, GlobalDefine::CallbackDefault ok_callback);
    void SelectCategory(UIButtonBase::CallbackSelectID callback);  // sets up the bar
    void UpdateButtonText();                                       // after a change of the category
    void SystemButtonUpdate();
    void OnButton(int no);        // 0 to 49
    void OnSystemButton(int no);  // variants b, c, d, space, delete, confirm
    std::string GetSettingName() const;
    const std::string& GetSaveName() const { return m_SaveName; }

    void OnAwake() override;

    void Fields(auto& f) {
        f("uiAnimation", uiAnimation);
        f("returnButton", returnButton);
        f("uiListCategory", uiListCategory);
        f("buttonSet1", m_Rows[0]);
        f("buttonSet2", m_Rows[1]);
        f("buttonSet3", m_Rows[2]);
        f("buttonSet4", m_Rows[3]);
        f("buttonSet5", m_Rows[4]);
        f("buttonSetSystem", buttonSetSystem);
        f("nameLabel", nameLabel);
        f("nameText", nameText);
    }

    Ref<UIAnimation> uiAnimation;
    Ref<UIButton> returnButton;
    Ref<UIListCategory> uiListCategory;
    int category = 0;

private:
    void Add(SystemStringLabel letter);
    void Delete();
    void ChangeVariant(int variant);
    int LastLetter() const;
    void Redraw();

    std::array<std::array<Ref<UIButton>, 10>, 5> m_Rows;
    std::array<Ref<UIButton>, 6> buttonSetSystem;
    Ref<Label> nameLabel, nameText;

    std::array<SystemStringLabel, nameLength> m_SetNames{};  // the keys typed
    int m_NowPos = 0;                                        // the next cell; a full name's last one is overwritten
    std::string m_SaveName;
    GlobalDefine::CallbackDefault m_Callback;
};
