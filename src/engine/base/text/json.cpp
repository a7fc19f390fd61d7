/*
 * Keeps rapidjson behind the Json classes. Writing forwards calls to a streaming writer over one
 * memory buffer; reading parses a whole text into a document that is then walked through light
 * nodes. A node holds an untyped pointer into its document, which AsValue turns back into a
 * rapidjson value. Document::Parse checks size and nesting before the parser sees the text, and
 * until a parse has succeeded Root has nothing useful to offer.
 */
#include "engine/base/text/json.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <rapidjson/document.h>
#include <rapidjson/error/en.h>
#include <rapidjson/writer.h>

namespace Json {

struct Writer::Impl {
    rapidjson::StringBuffer buffer;
    // Declared after the buffer, since its initializer takes the buffer and members are built in
    // declared order.
    rapidjson::Writer<rapidjson::StringBuffer> writer{buffer};
};

Writer::Writer() : m_Impl(std::make_unique<Impl>()) {}
Writer::~Writer() = default;
std::string Writer::Take() { return {m_Impl->buffer.GetString(), m_Impl->buffer.GetSize()}; }

namespace {

// The shortest text that reads back as the same number.
template <class Number>
void WriteNumber(rapidjson::Writer<rapidjson::StringBuffer>& writer, Number value) {
    char text[40];
    // JSON has no form for infinity or NaN, which to_chars would spell out in letters.
    const auto end = std::to_chars(text, text + sizeof text, std::isfinite(value) ? value : Number{0}).ptr;
    writer.RawValue(text, static_cast<std::size_t>(end - text), rapidjson::kNumberType);
}

const rapidjson::Value& AsValue(const void* value) { return *static_cast<const rapidjson::Value*>(value); }

// Counts brackets without parsing and skips those inside texts: {"a":[1,"[["]} gives 2, one for
// the object and one for the list.
int DepthOf(std::string_view text) {
    int depth = 0, deepest = 0;
    bool inText = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (inText) {
            // An escape takes the next character with it, so the quote in \" does not end the
            // text.
            if (c == '\\') ++i;
            inText = c != '"';
        } else if (c == '"') {
            inText = true;
        } else if (c == '{' || c == '[') {
            deepest = std::max(deepest, ++depth);
        } else if (c == '}' || c == ']') {
            --depth;
        }
    }
    return deepest;
}

}  // namespace

void Writer::Key(std::string_view name) {
    m_Impl->writer.Key(name.data(), static_cast<rapidjson::SizeType>(name.size()));
}
void Writer::String(std::string_view text) {
    m_Impl->writer.String(text.data(), static_cast<rapidjson::SizeType>(text.size()));
}
void Writer::Bool(bool value) { m_Impl->writer.Bool(value); }
void Writer::Number(long long value) { m_Impl->writer.Int64(value); }
void Writer::Number(float value) { WriteNumber(m_Impl->writer, value); }
void Writer::Number(double value) { WriteNumber(m_Impl->writer, value); }
void Writer::BeginObject() { m_Impl->writer.StartObject(); }
void Writer::EndObject() { m_Impl->writer.EndObject(); }
void Writer::BeginArray() { m_Impl->writer.StartArray(); }
void Writer::EndArray() { m_Impl->writer.EndArray(); }

Node::operator bool() const { return m_Value && !AsValue(m_Value).IsNull(); }
bool Node::IsObject() const { return m_Value && AsValue(m_Value).IsObject(); }
bool Node::IsArray() const { return m_Value && AsValue(m_Value).IsArray(); }

Node Node::Member(std::string_view name) const {
    if (!IsObject()) return {};
    const auto& object = AsValue(m_Value);
    // The name is referred to, not copied, and its length goes along because a string_view need
    // not end in a zero.
    const auto found = object.FindMember(
        rapidjson::Value(rapidjson::StringRef(name.data(), static_cast<rapidjson::SizeType>(name.size()))));
    return found == object.MemberEnd() ? Node() : Node(&found->value);
}

std::size_t Node::Count() const { return IsArray() ? AsValue(m_Value).Size() : 0; }
// There is no range check here: the caller stays below Count(), which is 0 for anything but a
// list.
Node Node::At(std::size_t index) const { return Node(&AsValue(m_Value)[static_cast<rapidjson::SizeType>(index)]); }

bool Node::Get(bool& value) const {
    if (!m_Value || !AsValue(m_Value).IsBool()) return false;
    value = AsValue(m_Value).GetBool();
    return true;
}

bool Node::Get(long long& value) const {
    if (!m_Value || !AsValue(m_Value).IsNumber()) return false;
    if (AsValue(m_Value).IsInt64()) {
        value = AsValue(m_Value).GetInt64();
        return true;
    }
    // Fractions and integers beyond long long get here. The edge lies just inside the range of
    // about 9.223e18, so the cast stays defined: 1e30 becomes 9200000000000000000, and -2.7
    // becomes -2.
    constexpr double edge = 9.2e18;
    value = static_cast<long long>(std::clamp(AsValue(m_Value).GetDouble(), -edge, edge));
    return true;
}

bool Node::Get(double& value) const {
    if (!m_Value || !AsValue(m_Value).IsNumber()) return false;
    value = AsValue(m_Value).GetDouble();
    return true;
}

bool Node::Get(std::string& value) const {
    if (!m_Value || !AsValue(m_Value).IsString()) return false;
    value.assign(AsValue(m_Value).GetString(), AsValue(m_Value).GetStringLength());
    return true;
}

struct Document::Impl {
    rapidjson::Document document;
};

Document::Document() : m_Impl(std::make_unique<Impl>()) {}
Document::~Document() = default;
// Converted to a Value pointer first, because AsValue casts the untyped pointer back to exactly
// that type.
Node Document::Root() const { return Node(static_cast<const rapidjson::Value*>(&m_Impl->document)); }

std::string Document::Parse(std::string_view text, Limits limits) {
    if (text.size() > limits.size) return "the text is too long";
    if (DepthOf(text) > limits.depth) return "the text is nested too deeply";
    // Iterative: the parser's recursion would follow the text's. Not with full precision: that mode reads
    // outside its tables for extreme exponents, and floats read back exactly without it.
    constexpr unsigned flags = rapidjson::kParseIterativeFlag | rapidjson::kParseValidateEncodingFlag;
    // This replaces the earlier contents, so nodes taken from a previous parse must not be used
    // afterwards.
    m_Impl->document.Parse<flags>(text.data(), text.size());
    if (!m_Impl->document.HasParseError()) return {};
    return std::string(rapidjson::GetParseError_En(m_Impl->document.GetParseError())) + " at character " +
           std::to_string(m_Impl->document.GetErrorOffset());
}

}  // namespace Json
