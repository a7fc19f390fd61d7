#pragma once

#include "core/common/singleton_component.h"

// Canvases of the common-system scene under which objects are created at run time, from back to front.
class FieldCanvasController final : public SingletonComponent<FieldCanvasController> {};  // the field's controls
class ScpCanvasController final : public SingletonComponent<ScpCanvasController> {};      // message windows of scripts
class FrontCanvasController final : public SingletonComponent<FrontCanvasController> {};  // bars, dialogs, notices
class FadeCanvasController final : public SingletonComponent<FadeCanvasController> {};    // what covers the screen
