#pragma once

#include <concepts>
#include <string>
#include <string_view>

// Builds a text from pieces: `std::string key = Sbt::i() + "slot_" + 3;`. Buffers are reused, so that only the finished
// text is allocated; a text built while another one is being built takes a buffer of its own.
class Sbt {
public:
    static Sbt i();  // empty; every build starts here
    static Sbt Create(int capacity);
    static Sbt small() { return Create(64); }
    static Sbt medium() { return Create(256); }
    static Sbt large() { return Create(1024); }

    Sbt(Sbt&& other) noexcept : sb(std::move(other.sb)) {}
    Sbt& operator=(Sbt&&) = delete;
    ~Sbt();

    std::size_t Capacity() const { return sb.capacity(); }
    void SetCapacity(std::size_t capacity) { sb.reserve(capacity); }
    std::size_t Length() const { return sb.size(); }
    void SetLength(std::size_t length) { sb.resize(length); }

    Sbt& Remove(std::size_t startIndex, std::size_t length);
    Sbt& Replace(std::string_view oldValue, std::string_view newValue);
    Sbt& ToLower();
    Sbt& ToUpper();
    Sbt& Trim() { return TrimEnd().TrimStart(); }
    Sbt& TrimStart();
    Sbt& TrimEnd();

    std::string ToString() const { return sb; }
    operator std::string() const { return sb; }

    Sbt& Append(std::string_view text) {
        sb += text;
        return *this;
    }
    Sbt& Append(char c) {
        sb += c;
        return *this;
    }
    Sbt& Append(std::same_as<bool> auto value) {
        return Append(value ? std::string_view("True") : std::string_view("False"));
    }
    Sbt& Append(int value);
    Sbt& Append(float value);

private:
    Sbt() = default;

    std::string sb;
};

template <class T>
Sbt& operator+(Sbt& text, const T& value) {
    if constexpr (std::same_as<T, short> || std::same_as<T, unsigned char>)
        return text.Append(static_cast<int>(value));
    else
        return text.Append(value);
}
template <class T>
Sbt&& operator+(Sbt&& text, const T& value) {
    return std::move(text + value);
}

// Texts inside the tags that labels read.
namespace WrappingString {

std::string Coloring(std::string_view str, std::string_view color);
std::string Resize(std::string_view str, int size);
std::string Bold(std::string_view str);
std::string Italic(std::string_view str);

inline std::string Red(std::string_view str) { return Coloring(str, "red"); }
inline std::string Green(std::string_view str) { return Coloring(str, "green"); }
inline std::string Blue(std::string_view str) { return Coloring(str, "blue"); }
inline std::string Purple(std::string_view str) { return Coloring(str, "#ff00ffff"); }
inline std::string Resource(std::string_view str) { return Coloring(str, "#ff00ffff"); }
inline std::string Scp(std::string_view str) { return Coloring(str, "#00ffffff"); }
inline std::string Error(std::string_view str) { return Coloring(str, "#ff8000ff"); }
inline std::string Small(std::string_view str) { return Resize(str, 9); }
inline std::string Medium(std::string_view str) { return Resize(str, 11); }
inline std::string Large(std::string_view str) { return Resize(str, 16); }

}  // namespace WrappingString
