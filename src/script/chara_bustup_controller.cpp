#include "script/chara_bustup_controller.h"

void CharaBustupController::OnAwake() {
    for (const auto& face : faceList) face->SetEnabled(false);
}

void CharaBustupController::SetColor(const Color& color) {
    baseImage->color = color;
    for (const auto& face : faceList) face->color = color;
}

void CharaBustupController::ShowFace(int face_no, bool shown) {
    if (face_no > 0 && face_no <= static_cast<int>(faceList.size())) faceList[face_no - 1]->SetEnabled(shown);
}

void CharaBustupController::SetFaceNo(int face_no) {
    if (face_no == m_ActiveFaceNo) return;
    ShowFace(m_ActiveFaceNo, false);
    ShowFace(face_no, true);
    m_ActiveFaceNo = face_no;
}
