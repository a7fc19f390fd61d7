/*
 * Wraps AskYesNo so that the sound for the answer comes before the callback.
 */
#include "town/frame/confirmation.h"

#include "core/audio/play_sound.h"
#include "ui/dialog/dialog_message_manager.h"
#include "ui/dialog/standard_dialogs.h"

void AskConfirmation(SystemStringLabel question, SELabel yesSound, Callback<> onYes) {
    // Sound and callback are captured by value, as the answer may come after AskConfirmation has
    // returned.
    const auto onAnswer = [yesSound, onYes](int isYes) {
        PlaySound(isYes ? yesSound : Sound::cancel);
        if (isYes) onYes();
    };
    AskYesNo(question, {DialogMessageManager::I(), onAnswer});
}
