#pragma once

#include "engine/base/objects/object.h"
#include "engine/base/text/fields.h"
#include "engine/stage/canvas/alpha_group.h"

// One step of a screen. The screen's manager runs one at a time: its opening routine, then UpdateState each frame, at
// last its closing routine. Overrides of the two routines end by awaiting the base one, which reports them done.
class StateBehaviour : public Component {
public:
    virtual Routine Initialize();
    virtual void UpdateState() {}
    virtual Routine DestroyState();

    // The one object that the state built for itself, usually its page. Destroyed with the state.
    void SetCreateObject(Object* object) { m_CreateObject = object; }
    void DestroyCreateObject();

    void OnAwake() override { SetActive(false); }
    void OnDestroy() override { DestroyCreateObject(); }

    void Fields(auto& f) { f("hideCanvas", hideCanvas, Optional); }

    bool IEnumeratorWait = false;  // the opening or closing routine runs

protected:
    void SetActive(bool flag);   // shows or hides hideCanvas
    void SetAlpha(float alpha);  // keeps it invisible while it is being built

    Ref<AlphaGroup> hideCanvas;  // the state's own layer
    Ref<Object> m_CreateObject;
};
