#include "rig/ui_test.h"
#include "ui/animation/ui_animation.h"

namespace {

// Screens wait until a panel's clip has ended: one that loops, or goes on with a loop, would block them for ever. Only
// marks that nobody waits for may do so.
class TemplatesTest : public UiTest {
protected:
    static bool IsEndless(const UIAnimationFuncParam& clip) {
        const UIAnimationSetupParam setup = SetupOf(clip);
        return setup.loop || setup.toIdle;
    }
    void CheckClips(const Object& object, const std::string& path) {
        const auto* panel = object.GetComponent<UIAnimation>();
        if (panel && !object.GetComponentInParent<UITapWaitManager>()) {
            EXPECT_FALSE(IsEndless(panel->startFunc) || IsEndless(panel->endFunc)) << path << " never ends";
        }
        for (const auto& child : object.Children()) CheckClips(*child, path + "/" + child->Name());
    }
};

TEST_F(TemplatesTest, HoldAndEnd) {
    for (const auto* file : {"bars", "blocks", "dialog", "entry", "list_window", "rows"}) {
        TemplateStore own;
        ASSERT_TRUE(own.LoadFile(std::string("content/ui/") + file + ".xml"));
        for (const auto& name : own.Names()) {
            Object* object = world.Instantiate(name, &canvas.GetObject());
            ASSERT_TRUE(object) << name;
            CheckClips(*object, name);
            world.Destroy(object);
        }
    }
}

}  // namespace
