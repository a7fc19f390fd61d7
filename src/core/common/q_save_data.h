#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "engine/base/storage/preferences.h"
#include "engine/base/text/json.h"
#include "engine/base/text/log.h"

// The cipher of the stored records: AES-128 in CBC mode with zero padding, as Base64. Off unless the build asks for it;
// key and vector are settings of the installation.
namespace qSavedataCript {

// Returns why no record can be stored, or nothing: the build wants the cipher, but the settings have no usable key.
// Records never fall back to plain text.
std::string Problem();

std::string Encrypt(std::string_view text);
std::string Decrypt(std::string_view cryptText);  // empty for invalid input

}  // namespace qSavedataCript

// Texts of records as files in the player's folder, to look at and to edit. Builds without DEBUG_MODE have none.
namespace SaveTextFile {

void Write(std::string_view name, std::string_view text);
std::string Read(std::string_view name);  // empty for a missing one

}  // namespace SaveTextFile

// A record and the key it is stored under. What is saved lasts from the store's next flush on.
template <class T>
class qSaveData {
public:
    explicit qSaveData(std::string file_name) : m_FileName(std::move(file_name)) {}

    T Data;

    void Clear() {
        m_SaveDataString.clear();
        m_Damaged = false;
        Data = T();
    }

    // Returns false when the record cannot be stored at all.
    bool Save() {
        Preferences& store = Preferences::Current();
        if (const auto problem = qSavedataCript::Problem(); !problem.empty()) {
            Log::Error("{} is not saved: {}", m_FileName, problem);
            return false;
        }
        // The first save over a text that could not be read keeps that text: somebody may still mend it.
        if (std::exchange(m_Damaged, false)) store.Set(m_FileName + "_damaged", store.Get(m_FileName));
        m_SaveDataString = Json::Write(Data);
        store.Set(m_FileName, qSavedataCript::Encrypt(m_SaveDataString));
        return true;
    }

    // A missing or damaged text gives a new record.
    void Load() {
        Clear();
        const std::string stored = Preferences::Current().Get(m_FileName);
        if (stored.empty()) return;
        m_SaveDataString = qSavedataCript::Decrypt(stored);
        const std::string problem =
            m_SaveDataString.empty() ? "not enciphered as the build expects" : Json::Read(m_SaveDataString, Data);
        if (problem.empty()) return;
        Log::Warning("The stored record {} is damaged: {}", m_FileName, problem);
        Clear();
        m_Damaged = true;
    }

    // Beside the store, for development.
    void _SaveToFile(std::string_view save_text) const { SaveTextFile::Write(m_FileName, save_text); }
    std::string _LoadToFile() const { return SaveTextFile::Read(m_FileName); }

    bool IsStored() const { return !m_Damaged && !Preferences::Current().Get(m_FileName).empty(); }
    const std::string& FileName() const { return m_FileName; }

private:
    std::string m_FileName, m_SaveDataString;
    bool m_Damaged = false;
};
