#include "data/stored_table.h"

namespace stored_table {
namespace {

void AddNumber(std::string& bytes, std::uint32_t number) {
    bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
}

}  // namespace

std::uint32_t Writer::TextNumber(const std::string& text) {
    const auto [place, isNew] = m_TextNumbers.emplace(text, m_Texts.size());
    if (isNew) m_Texts.push_back(text);
    return place->second;
}

std::string Writer::Take(std::uint32_t layout, std::uint32_t rows) const {
    std::string bytes;
    AddNumber(bytes, layout);
    AddNumber(bytes, rows);
    AddNumber(bytes, static_cast<std::uint32_t>(m_Texts.size()));
    for (const auto& text : m_Texts) {
        AddNumber(bytes, static_cast<std::uint32_t>(text.size()));
        bytes += text;
    }
    return bytes + m_Rows;
}

Reader::Reader(std::string_view bytes) : m_Left(bytes) {
    m_Layout = Take<std::uint32_t>();
    m_Rows = Take<std::uint32_t>();
    for (auto texts = Take<std::uint32_t>(); texts > 0 && !m_Failed; --texts) {
        const auto length = Take<std::uint32_t>();
        if (length > m_Left.size()) {
            m_Failed = true;
            return;
        }
        m_Texts.push_back(m_Left.substr(0, length));
        m_Left.remove_prefix(length);
    }
}

}  // namespace stored_table
