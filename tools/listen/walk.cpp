#include "walk.h"

#include <AL/alext.h>
#include <chrono>
#include <thread>
#include <utility>

#include "engine/stage/audio/sound_output.h"
#include "pilot/battles.h"
#include "pilot/pilot.h"
#include "tables/EnemyUnitLabel.h"

namespace {

template <class Function>
Function* Mixer(const char* name) {
    return reinterpret_cast<Function*>(alcGetProcAddress(nullptr, name));
}

// The device's own mixer, which moves only by the samples that are asked for: one frame's at a time.
class Recorder : public Pilot {
public:
    Waveform Take() { return std::exchange(m_Heard, {{}, 2, rate}); }

protected:
    void AfterFrame() override {
        const auto now = static_cast<std::size_t>(world.clock.UnscaledTime() * rate);
        const std::size_t count = now - std::exchange(m_Now, now), end = m_Heard.samples.size();
        m_Heard.samples.resize(end + count * 2);
        Mixer<void(ALCdevice*, void*, ALCsizei)>("alcRenderSamplesSOFT")(m_Device, &m_Heard.samples[end],
                                                                         static_cast<ALCsizei>(count));
        std::this_thread::sleep_for(std::chrono::milliseconds(2));  // music is decoded on another thread
    }

private:
    static constexpr int rate = 44100;
    static constexpr int format[] = {
        ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY, rate, 0};

    ALCdevice* m_Device = Mixer<ALCdevice*(const char*)>("alcLoopbackOpenDeviceSOFT")(nullptr);
    SoundOutput m_Output{m_Device, format};
    Waveform m_Heard{{}, 2, rate};
    std::size_t m_Now = 0;  // samples since the start
};

}  // namespace

void WalkAndListen(const std::function<void(std::string_view, const Waveform&)>& report) {
    constexpr int stay = 300;  // frames: ten seconds
    Recorder player;
    const auto done = [&](std::string_view screen) { report(screen, player.Take()); };

    player.Start({});
    player.Frames(stay);
    done("title");
    player.Begin(PreparedGame::LateGame);
    for (const char* town : {"Town_00", "Town_01", "Town_02", "Town_03", "Town_04", "Town_05", "Town_06"}) {
        player.Open(town);
        player.Frames(stay);
        done(town);
    }
    player.Open("Town_00");
    player.Tap("Menu");
    player.Settle();
    for (const char* page : {"Items", "Skills", "Equipment"}) {
        player.TapText(page);
        player.Settle();
        player.Frames(60);
        player.PressBack();
        player.Settle();
    }
    done("menu");
    player.PressBack();
    player.Settle();
    player.Open("Grassland_A01");
    player.HoldStick({1, 0}, stay);
    done("meadows");
    StartBattle(player, EnemyUnitLabel::ENEMY_UNIT_BOSS_10);
    done("battle begins");
    FightAutomatically(player);
    done("battle");
    LeaveResults(player);
    done("results");
}
