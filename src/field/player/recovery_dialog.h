#pragma once

#include "engine/base/objects/callback.h"
#include "engine/base/objects/component.h"

// What the recovery button opens: the party's status, the question, the threshold setting and the result.
class RecoveryDialog final : public Component {
public:
    void Open(Callback<> closed);

private:
    void _RecoveryDialogStart();
    void _RecoveryDialog(int no);
    void ShowSetting();
    void _Healing();
    void Close();

    Callback<> m_Closed;
};
