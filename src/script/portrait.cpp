#include "script/portrait.h"

#include "core/packages/pool_resources.h"
#include "rules/game.h"
#include "script/chara_bustup_controller.h"
#include "tables/Bustup.h"
#include "ui/parts/object_pool_manager.h"

void Portrait::Show(BustupLabel label, int faceNo, Object& parent) {
    Release();
    const std::string& file = Rules::Row(label).FilePath;
    if (file.empty()) return;

    if (auto* pool = ObjectPoolManager::Find()) m_Object = pool->Rental_Bustup(file, &parent);
    m_IsBorrowed = static_cast<bool>(m_Object);
    if (!m_IsBorrowed) m_Object = Pool_Resources::I().Load2Create("chara_bustup", file, &parent);
    if (!m_Object) return;

    m_Parent = &parent;
    m_Object->SetLayer(parent.Layer());
    if (auto* controller = Get()) {
        controller->SetColor({});
        controller->SetFaceNo(faceNo);
    }
}

void Portrait::MoveTo(Object& parent) {
    m_Parent = &parent;
    m_Object->SetParent(&parent);
}

void Portrait::Release() {
    Object* portrait = std::exchange(m_Object, nullptr);
    if (!portrait || portrait->Parent() != m_Parent.Get()) return;  // or somebody else shows it now
    if (!m_IsBorrowed) return World::Current().Destroy(portrait);
    if (auto* pool = ObjectPoolManager::Find()) pool->Return_Bustup(portrait->Name());
}

CharaBustupController* Portrait::Get() const {
    const bool isOurs = m_Object && m_Object->Parent() == m_Parent.Get();
    return isOurs ? m_Object->GetComponent<CharaBustupController>() : nullptr;
}
