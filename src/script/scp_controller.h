#pragma once

#include <glm/vec2.hpp>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "core/common/singleton_component.h"
#include "core/common/vector_lerp.h"
#include "engine/base/objects/callback.h"
#include "engine/stage/canvas/image.h"
#include "script/language/scp_data.h"
#include "script/language/words.h"
#include "tables/BustupLabel.h"
#include "tables/FlagLabel.h"
#include "tables/ScpLabel.h"

enum class eScpEnd { NONE, END, GOWMAP, ENDING, BATTLE };
enum class eScpPlaing { NONE, LOADING, PLAING, END };

// The message on its way: typed, waiting for a tap, read.
enum class eMsgSeq { INIT, ACTIVE, DRAW, WAIT, IDLE, END };

// Runs event scripts, one at a time. A script is a list of lines in groups; each frame gives every unfinished line of
// the current group one step, and the next group begins in the frame after the last one has ended. Lives for the whole
// run.
class ScpController final : public SingletonComponent<ScpController> {
public:
    // Starts the script of that row; a running one is dropped without its callback. Returns false when there is no such
    // script: then no script runs, and the callback comes in the next frame.
    bool SetData(ScpLabel label, Callback<> callback = {});
    void SetData(ScpData script, Callback<> callback);
    bool isEnable() const;  // a script runs

    // Call right after SetData: begins after that entry instead of at the first line.
    void ChangeSystemLabel(std::string_view labelName);

    void SetSystemStopFlag(bool flag) { systemStop = flag; }
    void CloseSystem();  // the way back to the title: ends the script without its callback

    void RemoveCharacters();  // those that the script has loaded
    void FuncDayChange();     // the rules of scp_day_change.h; no script needs to run

    void OnPointerDown(glm::vec2 touch_position);
    void OnPointerUp() { m_Taping = false; }
    void OnTapButton();
    void OnScreenTap();  // ends a wait for a tap
    void OnTapWaitButton();
    void OnSkipButton();
    void ActiveSkipButton(bool flag);

    // The message window's text.
    void SetMessageLabelToString(std::string_view label_string);  // loads the four texts below
    void MessageDisable();                                        // closes the window

    // What commands read. Without a place: the token at the line's cursor, which stays there.
    int GetParam(const ScpLineData& pLine) const { return GetParam(pLine, pLine.listPos); }
    int GetParam(const ScpLineData& pLine, int listPos) const;
    float GetParamFloat(const ScpLineData& pLine) const { return GetParamFloat(pLine, pLine.listPos); }
    float GetParamFloat(const ScpLineData& pLine, int listPos) const;
    BustupLabel GetBustupLabel(std::string_view data) const;
    FlagLabel ChackFlagList(std::string_view data) const;  // the flag of that name, or NONE

    // Calls the command at the line's cursor and returns its value.
    int UpdateFunc(eScpFunc func_type, int line_pos);
    eScpFunc CheckFuncType(int line_pos) const;  // none: there is no command

    void OnAwake() override;
    void Update() override;
    void FixedUpdate() override;

    std::unique_ptr<ScpCopyData> activeData;  // none before the first start
    eScpEnd EndFlag = eScpEnd::NONE;          // with PlaingFlag END: the script is over
    eScpPlaing PlaingFlag = eScpPlaing::NONE;
    eMsgSeq MessageSeq = eMsgSeq::INIT;
    std::string MessageText_jp, MessageText_en, NameText_jp, NameText_en;  // of the message looked up last
    std::string JumpScp;                                                   // set by "jmp"; it causes no jump
    float waitRealTime = 0;                                                // seconds, of all waits for a time
    int screenTapWaitState = 0;                                            // 1 waits for a tap, 2 it came
    bool systemStop = false;                                               // pauses everything

    // What the running script has made.
    std::map<std::string, Ref<Object>> characterList, effectList;
    std::map<std::string, SpritePtr> imageList;
    std::map<int, Ref<Image>> eventImageList;
    std::map<int, Ref<Object>> eventTemplateList;
    VectorLerp cameraMoveVectorLerp;
    glm::vec3 cameraMoveEnd{0};  // of the last glide

private:
    static constexpr float m_TapStartAction = 1, m_TapIntervalAction = 0.1f;  // seconds until a held finger taps again

    void InitData();
    int GroupSize(int pos) const;
    void SetStateActive(int pos);

    void RunGroup();
    bool UpdateLine(int line_pos);  // false: it jumped
    bool DecideCondition(ScpLineData& line, int line_pos);
    void CalculateFlag(ScpLineData& line, int line_pos, FlagLabel flag);
    bool Jump(ScpLineData& line);
    bool GoTo(const std::vector<ScpLabelData>& labels, std::string_view name);
    void ReportUnknown(const ScpLineData& line) const;

    void ReleaseTouches();
    void ReadTouches();
    void MessageUpdate();

    void FinishSkip();
    void EndScript();
    void CleanUp();
    void CloseWindows();
    void RemovePictures();
    void ReturnToField(bool released);
    Routine ReturnMessageTextTest();

    Callback<> m_EndCallback, m_MissingCallback;
    bool skipFlag = false;       // the screen darkens for a skip
    bool m_SkippedDark = false;  // it is still dark from one
    bool m_Taping = false;       // a finger is held on the screen
    double m_TapNextTime = 0;    // of the held finger's next tap, in real time
};
