#pragma once

#include <vector>

#include "engine/base/text/fields.h"
#include "engine/stage/canvas/image.h"

// A portrait: the body, and of its faces at most one. All are tinted together.
class CharaBustupController final : public Component {
public:
    void SetColor(const Color& color);
    Color GetColor() const { return baseImage->color; }
    void SetFaceNo(int face_no);  // from 1; any other number shows the body alone

    void OnAwake() override;

    void Fields(auto& f) {
        f("baseImage", baseImage);
        f("faceList", faceList, Optional);
    }

private:
    void ShowFace(int face_no, bool shown);

    Ref<Image> baseImage;
    std::vector<Ref<Image>> faceList;
    int m_ActiveFaceNo = -1;
};
