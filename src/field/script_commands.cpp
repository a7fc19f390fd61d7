/*
 * Gives field scripts their commands for characters, the camera, the map and effects. A handler
 * takes its arguments from the ScpCall one after another, so the order of the reads must match the
 * order in the script. Characters and effects that a script creates are kept by name in the
 * ScpController, where later commands find them. Commands that take time are paired in the tables
 * with a second function that tells when they are done.
 */
#include "field/script_commands.h"

#include "core/game/global_param.h"
#include "core/packages/pool_resources.h"
#include "core/scenes/scene_functions.h"
#include "data/excel.h"
#include "field/events/story_points.h"
#include "field/map_controller.h"
#include "field/player/map_player_controller.h"
#include "script/scp_controller.h"
#include "script/scp_func.h"
#include "script/scp_scene.h"
#include "tables/Effect.h"
#include "tables/EnemyEncount.h"
#include "tables/EventList.h"
#include "tables/Npc.h"

namespace {

ScpController& Script() { return *ScpController::I(); }

MapPlayerController* Player() {
    if (!MapPlayerController::Find()) Log::Warning("A script command needs a map, and there is none");
    return MapPlayerController::Find();
}

// Only the exact word TRUE counts; "true" or "1" gives false.
bool Flag(ScpCall& call) { return call.Text() == "TRUE"; }
// The braces matter: they guarantee evaluation from left to right, so the arguments 1, 2, 3 become
// x = 1, y = 2, z = 3. Parentheses would leave the order open.
glm::vec3 Point(ScpCall& call) { return {call.Decimal(), call.Decimal(), call.Decimal()}; }

// A word that is not listed, not just UP, gives Up.
eDirect Direction(ScpCall& call) {
    const std::string_view word = call.Text();
    return word == "LEFT"    ? eDirect::Left
           : word == "RIGHT" ? eDirect::Right
           : word == "DOWN"  ? eDirect::Down
                             : eDirect::Up;
}

MapNpcPoint* FindNpc(std::string_view name) {
    return MapController::Find() ? MapController::I()->GetNpc(name) : nullptr;
}

MapEventObject* FindEventObject(std::string_view name) {
    return MapController::Find() ? MapController::I()->GetEventObject(name) : nullptr;
}

// What a name in a script means: a person of the map, else a character of the script, else the player.
struct Actor {
    MapNpcPoint* point = nullptr;
    MapFigure* figure = nullptr;

    // A person of the map wins even without a figure: the script's characters are then not
    // searched, and figure stays null while Place still finds the point. A character of the script
    // hides the player if it is also called "Player".
    explicit Actor(std::string_view name) : point(FindNpc(name)) {
        const auto own = Script().characterList.find(std::string(name));
        if (point)
            figure = point->charaController;
        else if (own != Script().characterList.end() && own->second)
            figure = own->second->GetComponent<MapFigure>();
        else if (name == "Player")
            figure = Player();
    }

    // The figure rather than its point, which stays behind when the figure walks.
    Object* Place() const { return figure ? &figure->Body() : point ? &point->GetObject() : nullptr; }
};

// chara

// A command for the actor that its first argument names; it does nothing for an unknown name.
template <void (*command)(const Actor&, ScpCall&)>
int ForActor(ScpCall& call) {
    // The name is read first, so a command's own arguments start with the second one. For an
    // unknown name they stay unread.
    if (const Actor actor(call.Text()); actor.figure) command(actor, call);
    return 0;
}

// Load leaves a new character switched off, so the commands that place it or send it walking
// switch it on first. Turning it or setting its speed does not.
MapFigure& SwitchedOn(const Actor& actor) {
    actor.figure->GetObject().SetActive(true);
    return *actor.figure;
}

void Set(const Actor& actor, ScpCall& call) {
    // Reads x, y and z, and the next line the direction. For the player the warp is only noted
    // here and carried out later; until then GetInit stays false.
    SwitchedOn(actor).SetWarp(Point(call));
    actor.figure->SetDirect(Direction(call));
    actor.figure->SetObstacleQuality(Avoidance::None);
}

void Move(const Actor& actor, ScpCall& call) {
    SwitchedOn(actor).SetMoveTarget(Point(call));
    actor.figure->SetObstacleQuality(Avoidance::None);
}

void AddMove(const Actor& actor, ScpCall& call) { SwitchedOn(actor).AddMoveTarget(Point(call)); }
void Turn(const Actor& actor, ScpCall& call) { actor.figure->SetDirect(Direction(call)); }
void LockFacing(const Actor& actor, ScpCall& call) { actor.figure->SetDirectFreezeFlag(Flag(call)); }
void Speed(const Actor& actor, ScpCall& call) { actor.figure->SetSpeed(call.Decimal()); }

void TurnTo(const Actor& actor, ScpCall& call) {
    if (const Object* target = Actor(call.Text()).Place()) actor.figure->SetDirect(*target);
}

void View(const Actor& actor, ScpCall& call) {
    // A person of the map is switched through its point, others directly at the figure.
    actor.point ? actor.point->SetCharaView(Flag(call)) : actor.figure->SetImageView(Flag(call));
}

void Hide(const Actor& actor, ScpCall& call) {
    // The point only knows "view", so the flag is inverted for it: HIDE with TRUE becomes
    // SetCharaView(false), but SetHide(true) for a figure without a point.
    actor.point ? actor.point->SetCharaView(!Flag(call)) : actor.figure->SetHide(Flag(call));
}

void Animate(const Actor& actor, ScpCall& call) {
    // Read in a statement of its own, because C++ does not fix the order in which the arguments of
    // a call are evaluated. Inside the call, the flag could be read before the name.
    const std::string_view parameter = call.Text();
    actor.figure->SetAnimatorBool(parameter, Flag(call));
}

void Freeze(const Actor& actor, ScpCall& call) {
    // ForActor has ruled out a null figure, so a match also proves that the player exists for the
    // next line.
    if (actor.figure != MapPlayerController::Find()) return Log::Error("FREEZEフラグはプレイヤー以外操作出来ません");
    MapPlayerController::I()->SetFreezeFlag(Flag(call), false);
}

// Whatever had the name before is removed.
void Keep(std::map<std::string, Ref<Object>>& list, std::string_view name, Object& object) {
    // For a new name, the brackets create an empty entry, so there is nothing to destroy.
    if (Object* earlier = std::exchange(list[std::string(name)], &object)) World::Current().Destroy(earlier);
}

// Takes the kind, the row in the NPC table and the name for later commands. The player is needed
// for the parent object that it provides, so without a map nothing is loaded.
int Load(ScpCall& call) {
    if (call.Text() != "NPC") return 0;
    const db::Npc* row = Excel::I()->GetDataNpc(call.Text(), true);
    if (!row || !Player()) return 0;
    if (auto* character = MapCharacterController::Load(row->FieldTemplatePath, Player()->GetNpcObjectParent())) {
        character->GetObject().SetActive(false);
        Keep(Script().characterList, call.Text(), character->GetObject());
    }
    return 0;
}

// dsp

Object* FindCameraTarget(std::string_view name) {
    Object* target = Actor(name).Place();
    if (!target) target = MapController::I()->FindObject(name);
    if (!target) Log::Warning("{} Object not found", name);
    return target;
}

int LookAtPoint(ScpCall& call) {
    if (auto* player = Player()) player->SetCameraTarget(Point(call));
    return 0;
}

int LookAt(ScpCall& call) {
    if (Object* target = Player() ? FindCameraTarget(call.Text()) : nullptr) Player()->SetCameraTarget(target);
    return 0;
}

// The caller must have checked Player() and set cameraMoveEnd. The glide starts at the point that
// the camera looks at, not at the camera's own position.
void StartGlide(ScpCall& call) {
    Script().cameraMoveVectorLerp.Start(Player()->GetCameraPosition(), Script().cameraMoveEnd, call.Decimal());
}

int GlideToPoint(ScpCall& call) {
    if (!Player()) return 0;
    Script().cameraMoveEnd = Point(call);
    StartGlide(call);
    return 0;
}

int GlideTo(ScpCall& call) {
    if (!Player()) return 0;
    if (const Object* target = FindCameraTarget(call.Text())) Script().cameraMoveEnd = target->WorldPosition();
    StartGlide(call);
    return 0;
}

bool HasGlideEnded(ScpCall&) { return !Script().cameraMoveVectorLerp.isActive(); }

// map

int ChangeMap(ScpCall& call) {
    ScpChangeScene(call.Text());
    return 0;
}

// Asked again until it is true. The scene comes first; then a map must also have started its
// player and finished any warp, while a scene without a player is ready at once.
bool IsMapReady(ScpCall&) {
    if (!ScpIsSceneReady()) return false;
    const MapPlayerController* player = Player();
    return !player || player->GetInit();
}

int ViewNpc(ScpCall& call) {
    if (MapNpcPoint* npc = FindNpc(call.Text())) npc->SetCharaView(Flag(call));
    return 0;
}

int ViewObject(ScpCall& call) {
    if (MapEventObject* object = FindEventObject(call.Text())) object->SetObjectView(Flag(call));
    return 0;
}

int AnimateObject(ScpCall& call) {
    if (MapEventObject* object = FindEventObject(call.Text())) object->StartAnimation(call.Text());
    return 0;
}

// Ends the script either way. Without a battle it ends as usual, which releases the player.
int Battle(ScpCall& call) {
    const db::EnemyEncount* encounter = Excel::I()->GetDataEnemyEncount(call.Text(), true);
    const db::EventList* afterwards = Excel::I()->GetDataEventList(call.Text(), true);
    // This battle does not come from a monster on the map, which is also why StartBattle gets no
    // enemy point.
    GlobalParam::I()->enemyPointLabel = EnemyPointLabel::NONE;
    // StartBattle stands last, so it is tried only when both rows and the player exist. It can
    // still refuse, for example during a fade; the script then ends with END instead of BATTLE.
    const bool begins = encounter && afterwards && Player() &&
                        Player()->StartBattle(false, encounter->EnemyEncountLabel, nullptr, afterwards->EventListLabel);
    if (!begins) Log::Error("The script's battle could not begin");
    Script().EndFlag = begins ? eScpEnd::BATTLE : eScpEnd::END;
    Script().PlaingFlag = eScpPlaing::END;
    return 0;
}

// eft

int StartEffect(ScpCall& call) {
    // Separate declarators are evaluated in order: the effect's name in the script, its row in the
    // table, then its place.
    const std::string_view name = call.Text(), rowName = call.Text(), placeName = call.Text();
    const db::Effect* row = Excel::I()->GetDataEffect(rowName, true);
    Object* place = Actor(placeName).Place();
    // The map's effect points are searched only if the name belongs to no actor.
    if (!place && MapController::Find()) place = MapController::I()->GetEffectPoint(placeName);
    if (!row)
        Log::Error("[ScpFuncEft] {} EffectLabel not found", rowName);
    else if (!place)
        Log::Error("[ScpFuncEft] {} Point not found", placeName);
    else if (Object* stand = Pool_Resources::I().Load2Create("map_event", "MapEffectStand", place)) {
        MFunc::CreateEffect(row->EffectLabel, eCharacterType::Player, stand);
        // The stand is kept rather than the effect, so it is the stand that StopEffect destroys.
        // Starting another effect under the same name replaces it.
        Keep(Script().effectList, name, *stand);
    }
    return 0;
}

int StopEffect(ScpCall& call) {
    const auto effect = Script().effectList.find(std::string(call.Text()));
    // The entry stays in the list, hence the check for an empty reference; Keep can fill it again.
    if (effect != Script().effectList.end() && effect->second) World::Current().Destroy(effect->second.Get());
    return 0;
}

// LOAD does without ForActor, since its first argument is a kind and the actor does not exist yet.
constexpr ScpHandler characters[] = {{"LOAD", Load},
                                     {"SET", ForActor<Set>},
                                     {"MOV", ForActor<Move>},
                                     {"MOV_ADD", ForActor<AddMove>},
                                     {"DIRECT", ForActor<Turn>},
                                     {"DIRECT_CHARA", ForActor<TurnTo>},
                                     {"DIRECT_FREEZE", ForActor<LockFacing>},
                                     {"SPEED", ForActor<Speed>},
                                     {"VIEW", ForActor<View>},
                                     {"HIDE", ForActor<Hide>},
                                     {"ANIMATION", ForActor<Animate>},
                                     {"SET_MOVE_FREEZE", ForActor<Freeze>}};
constexpr ScpHandler camera[] = {{"SET_TARGET", LookAt},
                                 {"SET_TARGET_POS", LookAtPoint},
                                 {"MOVE_TARGET", GlideTo, HasGlideEnded},
                                 {"MOVE_TARGET_POS", GlideToPoint, HasGlideEnded}};
constexpr ScpHandler maps[] = {{"SET", ChangeMap, IsMapReady},
                               {"NPC_VIEW", ViewNpc},
                               {"OBJECT_VIEW", ViewObject},
                               {"OBJECT_ANIM", AnimateObject},
                               {"BATTLE", Battle}};
constexpr ScpHandler effects[] = {{"SET", StartEffect}, {"STOP", StopEffect}};

}  // namespace

void AddFieldCommands() {
    ScpFuncChara.Add(characters);
    ScpFuncDsp.Add(camera);
    ScpFuncMap.Add(maps);
    ScpFuncEft.Add(effects);
}

// An unknown name counts as standing still. So does a figure that has somewhere to go but cannot
// walk, since a script waiting for it might otherwise never continue; the warning names it.
bool IsCharacterMoving(std::string_view name) {
    const MapFigure* figure = Actor(name).figure;
    if (!figure || !figure->IsMoveing()) return false;
    if (!figure->CanWalk()) Log::Warning("A script waits for {}, who cannot walk", name);
    return figure->CanWalk();
}
