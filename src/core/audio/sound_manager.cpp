#include "core/audio/sound_manager.h"

#include <algorithm>

#include "data/excel.h"
#include "engine/base/objects/world.h"
#include "engine/base/text/log.h"
#include "tables/BGM.h"
#include "tables/BGMLabel.h"
#include "tables/SE.h"
#include "tables/SELabel.h"

namespace {

std::string FileName(const std::string& path) { return path.substr(path.rfind('/') + 1); }

// Until a sound of that length has ended: the battle's time scale doesn't affect it.
WaitUntil Heard(float seconds) {
    const Clock& clock = World::Current().clock;
    return {[&clock, end = clock.UnscaledTime() + seconds] { return clock.UnscaledTime() >= end; }};
}

// A sound without a row is heard as the first one, so that somebody notices.
const SoundInfo& InfoOf(const std::vector<SoundInfo>& list, int id, std::string_view name) {
    for (const auto& info : list)
        if (info.SoundID == id) return info;
    Log::Warning("{}Info is None >> {}", name, id);
    return list.front();
}

}  // namespace

void SoundManager_BGM::Play(const SoundInfo& info, float fadeTime, float volume, Object& root) {
    auto& [current, next] = m_CurrentBGM;
    if (IsPlaying() && current->Info().SoundID == info.SoundID) {
        if (next) World::Current().Destroy(&next->GetObject());  // or both would play on
        return FadeIn(fadeTime);
    }
    if (!current) Promote();
    if (next && next->Info().SoundID == info.SoundID) return next->FadeIn(fadeTime);
    if (next) return Log::Warning("Set BGMLabel is ChangeDouble");
    FadeOut(fadeTime, 0, true);
    next = &World::Current().Create("BGM", &root).AddComponent<SoundObject>();
    next->Play(info, m_Volume * volume * info.Volume, 0);
}

void SoundManager_BGM::FadeIn(float time) {
    if (SoundObject* track = Newest(); track && track->IsPlaying()) track->FadeIn(time);
}

void SoundManager_BGM::FadeOut(float time, float level, bool stop) {
    const auto& [current, next] = m_CurrentBGM;
    if (next) next->FadeOut(time, level, stop);
    if (IsPlaying()) current->FadeOut(time, next ? 0 : level, stop || next);
}

void SoundManager_BGM::SetVolume(float volume) {
    m_Volume = volume;
    if (Current()) Current()->SetVolume(volume * Current()->Info().Volume);
}

void SoundManager_BGM::Promote() { m_CurrentBGM = {m_CurrentBGM[1], nullptr}; }

void SoundManager_BGM::Step() {
    if (!Current()) Promote();
    if (Current() && !IsPlaying()) World::Current().Destroy(&Current()->GetObject());
}

SoundManager_SE::SoundManager_SE(Object& root) : m_Root(&root) {
    while (m_ObjectList.size() < m_ObjectListNum) AddObject();
}

SoundObject& SoundManager_SE::AddObject() {
    auto& object = World::Current().Create("SE", m_Root).AddComponent<SoundObject>();
    object.GetObject().SetActive(false);
    m_ObjectList.push_back(&object);
    return object;
}

SoundObject* SoundManager_SE::Play(const SoundInfo& info, float delay, float volume) {
    if (SoundObject* newest = FindNewest(info.SoundID)) {
        if (info.MultipleSkip) {
            Log::Warning("同音スキップ により再生しません >> {}", info.SoundID);
            return newest;
        }
        if (info.MultipleAfter) {
            Log::Warning("同音後優先 により既に鳴っている音を停止しました >> {} PlayTime = {}", info.SoundID,
                         newest->PlayTime());
            newest->Stop();
        }
    }
    SoundObject* object = Rent();
    if (!object) return nullptr;
    object->GetObject().SetActive(true);
    object->Play(info, m_Volumet * info.Volume * volume, delay);
    m_PlayList.push_back(object);
    return object;
}

// One that has ended counts as just begun.
SoundObject* SoundManager_SE::FindNewest(int id) const {
    SoundObject* newest = nullptr;
    for (const auto& object : m_PlayList)
        if (object->Info().SoundID == id && (!newest || object->PlayTime() <= newest->PlayTime())) newest = object;
    return newest;
}

SoundObject* SoundManager_SE::Rent() {
    for (const auto& object : m_ObjectList)
        if (!object->GetObject().IsActive()) return object;
    Log::Warning("Add SoundObject Count {}", m_ObjectList.size());
    return m_ObjectList.size() < m_ObjectListNumMax ? &AddObject() : nullptr;
}

void SoundManager_SE::Stop(int id) {
    if (SoundObject* newest = FindNewest(id)) newest->Stop();
}

void SoundManager_SE::StopAll(float fadeTime) {
    for (const auto& object : m_PlayList) object->FadeOut(fadeTime, 0, true);
}

void SoundManager_SE::Step() {
    const auto ended =
        std::find_if(m_PlayList.begin(), m_PlayList.end(), [](const auto& object) { return !object->IsPlaying(); });
    if (ended == m_PlayList.end()) return;
    (*ended)->ClipisNull();
    (*ended)->GetObject().SetActive(false);
    m_PlayList.erase(ended);
}

void SoundManager::Initialize() {
    if (isActive()) return Log::Error("Initialize Error::isActive");
    for (int id = 1; id < BGMLabel::Num; ++id) {
        const auto& row = Excel::I()->GetData(static_cast<BGMLabel>(id));
        const bool loops = id != BGMLabel::BGM_ENDING;
        mBGMSoundInfoList.push_back(
            {.SoundID = id, .FileName = FileName(row.FilePath), .Volume = row.Volume, .IsLoop = loops});
    }
    for (int id = 1; id < SELabel::Num; ++id) {
        const auto& row = Excel::I()->GetData(static_cast<SELabel>(id));
        mSESoundInfoList.push_back({.SoundID = id,
                                    .FileName = FileName(row.FilePath),
                                    .Volume = row.Volume,
                                    .MultipleAfter = row.MultipleAfter,
                                    .MultipleSkip = row.MultipleSkip});
    }
    m_SE = std::make_unique<SoundManager_SE>(GetObject());
}

void SoundManager::Update() {
    if (!isActive()) return;
    m_BGM.Step();
    m_SE->Step();
}

SoundObject* SoundManager::PlaySE(int id, float delay, float volume) {
    return isActive() ? m_SE->Play(InfoOf(mSESoundInfoList, id, "SE"), delay, volume) : nullptr;
}

void SoundManager::StopSE(int id) {
    if (isActive()) m_SE->Stop(id);
}

void SoundManager::StopAllSE(float fadeTime) {
    if (isActive()) m_SE->StopAll(fadeTime);
}

void SoundManager::PlayBGM(int id, float fadeTime, float volume) {
    m_AfterJingle.Stop();  // the later request counts
    if (isActive() && id >= 0) m_BGM.Play(InfoOf(mBGMSoundInfoList, id, "BGM"), fadeTime, volume, GetObject());
}

void SoundManager::FadeOutBGM(float fadeTime, float level, bool stop) { m_BGM.FadeOut(fadeTime, level, stop); }

int SoundManager::GetPlayBGMID() const {
    if (!isActive()) return -1;
    return IsPlayBGM() ? m_BGM.Current()->Info().SoundID : 0;
}

int SoundManager::GetWantedBGMID() const {
    if (m_AfterJingle.IsRunning()) return m_JingleBGM;
    const SoundObject* newest = m_BGM.Newest();
    return newest && newest->IsPlaying() ? newest->Info().SoundID : 0;
}

SoundObject* SoundManager::PlayJingle(int id, int bgm_id, float volume) {
    SoundObject* jingle = PlaySE(id, 0, volume);
    if (bgm_id > 0) {
        m_JingleBGM = bgm_id;
        m_AfterJingle = StartRoutine(PlayAfter(jingle ? jingle->Length() : 0, bgm_id));
    }
    return jingle;
}

Routine SoundManager::PlayAfter(float seconds, int bgm_id) {
    co_await Heard(seconds);
    PlayBGM(bgm_id, 0.5f);
}

void SoundManager::PlayJingle(int id, float volume) {
    const SoundObject* jingle = PlaySE(id, 0, volume);
    FadeOutBGM(0.1f, 0, false);
    StartRoutine(ReturnAfter(jingle ? jingle->Length() : 0));
}

Routine SoundManager::ReturnAfter(float seconds) {
    co_await Heard(seconds);
    m_BGM.FadeIn(0.2f);
}

void SoundManager::SetBGMVolume(float volume) { m_BGM.SetVolume(volume); }

void SoundManager::SetSEVolume(float volume) {
    if (isActive()) m_SE->SetVolume(volume);
}
