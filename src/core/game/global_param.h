#pragma once

#include <array>
#include <glm/vec2.hpp>
#include <glm/vec4.hpp>
#include <string_view>
#include <vector>

#include "core/common/singleton_component.h"
#include "core/packages/sprite_cache.h"
#include "engine/stage/animation/animation_graph.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/render/sprite.h"
#include "state/game_state.h"
#include "tables/BustupLabel.h"

class MapEnemyPoint;
class MapEventBase;
class SpriteChanger;

// The pages of the menu.
enum class eMenuState {
    INIT,
    TOP,
    FORMATION,
    SYSTEM,
    OPTION,
    EQUIP,
    ITEM,
    QUEST,
    SAVE_LOAD,
    STATUS,
    BOOK,
    SKILL,
    SHOP,
    MANUAL,
    NAME_ENTRY,
    NONE,  // no particular page: opens the top page
    MAX
};

// How the menu's save page is entered.
enum class eMenuSaveLoadType {
    SaveLoad,
    SaveSlotSelect,
    LoadSlotSelect,
    TitleLoadSlotSelect,
    FieldSaveSlotSelect,
    ShopSaveSlotSelect,
    Ending = 8
};
enum class eOptionBackFunc { SYSTEM_TOP, MENU_END };       // where the option page leads back to
enum class eMenuTopEndFunc { CLOSE_UP_DOWN, CLOSE_DOWN };  // which bars close with the menu
enum class eOpeningSeq { None, PlayerCreate, CharaCreate, TownCheck, End };

// The game in progress as the screens see it: the plain state, and the fields by which one screen hands work to the
// next. Those are set by the one that hands over; what they refer to may be gone by then. Lives for the whole run.
class GlobalParam final : public SingletonComponent<GlobalParam>, public GameState {
public:
    using SingletonComponent<GlobalParam>::I;

    // A picture that differs between the languages. Labels remember both texts themselves.
    struct laungageClass {
        Ref<SpriteChanger> sprite;
        int jp_no = 0, en_no = 0;
        Ref<Image> image;
        SpritePtr jp_sprite, en_sprite;

        void Show() const;  // in the current language
    };
    std::vector<laungageClass> laungageList;

    void AddLaungage(laungageClass entry);  // instead of an earlier one for the same target
    void UpdateLanguageObject();            // after a switch
    void RemoveLanguageObject();            // forgets those that are gone

    void OnAwake() override;
    void Initialize() override;
    void Update() override;  // the play clock, and the window's size
    void OnPause(bool paused) override;

    // The overlay scenes.
    Routine DestroyMenu();
    Routine DestroyBattle(bool battle_enable);
    Routine ReloadBattleScene();  // for the retry after a defeat

    // The picture of that name in the icon or the weapon atlas; empty for an unknown one. Those loaded beforehand are
    // kept for the whole run, others until the next scene change.
    void LoadSystemAtlas01(std::string_view sprite_name) { m_SystemAtlas01.Load(sprite_name); }
    void LoadWeaponAtlas(std::string_view sprite_name) { m_WeaponAtlas.Load(sprite_name); }
    SpritePtr GetSystemAtlas01(std::string_view sprite_name) { return m_SystemAtlas01.Get(sprite_name); }
    SpritePtr GetWeaponAtlas(std::string_view sprite_name) { return m_WeaponAtlas.Get(sprite_name); }
    void ReleaseSpriteAtlasCache();

    int screenWidth = 0, screenHeight = 0;  // of the device, in pixels
    glm::vec4 safeArea{0};                  // x, y, width, height
    glm::vec2 minimapScale{1}, minimapPos{0};

    int backBGMID = 0;                             // music to come back to after the menu or a battle
    GlobalDefine::CallbackDefault escapeCallback;  // the back key
    eOpeningSeq openingSeq = eOpeningSeq::None;
    bool messageTextTest = false;        // scripts were started by the message test
    Subscribers<> optionChangeCallback;  // the game mode was applied

    std::vector<Ref<MapEventBase>> activeEvent;  // in the order in which the player entered them
    std::vector<Ref<MapEventBase>> activeForcusEvent;
    std::vector<Ref<Object>> miniMapIconObjectList;
    Ref<MapEnemyPoint> mapEnemyPoint;  // the monster being fought

    eMenuState menuStartState = eMenuState::NONE;
    eMenuSaveLoadType menuSaveLoadType = eMenuSaveLoadType::SaveLoad;
    eOptionBackFunc optionBackFunc = eOptionBackFunc::SYSTEM_TOP;
    eMenuTopEndFunc menuTopEndFunc = eMenuTopEndFunc::CLOSE_UP_DOWN;
    GlobalDefine::CallbackIEnumerator menuDestroyCallbacl;  // run once the menu or debug scene is gone
    GlobalDefine::CallbackDefault menuEndCallbacl;
    GlobalDefine::CallbackIEnumerator battleDestroyCallbacl;
    GlobalDefine::CallbackDefault battleEndCallbacl;

    Ref<Object> questClearEffect;                     // for the script command that hides it
    BustupLabel townBustupLabel = BustupLabel::NONE;  // portrait that a script chose for a facility
    int townBustupFaceNo = 0;
    int jewelShopSaveSlot = 0;

    // The states of a combatant's animation graph, by eCharacterAnimationType.
    static constexpr std::array<int, 11> characterAnimatorHashCodes{
        AnimationId("Base Layer.wait"),  AnimationId("Base Layer.bow"),    AnimationId("Base Layer.spear"),
        AnimationId("Base Layer.sword"), AnimationId("Base Layer.attack"), AnimationId("Base Layer.damage"),
        AnimationId("Base Layer.win"),   AnimationId("Base Layer.skill"),  AnimationId("Base Layer.shield"),
        AnimationId("Base Layer.down"),  AnimationId("Base Layer.magic")};

private:
    void FollowScreen();

    SpriteCache m_SystemAtlas01, m_WeaponAtlas;
    double m_PlayTime = 0;  // CalendarTime, summed without loss
    bool m_Resume = false;  // the time spent in the background does not count
};
