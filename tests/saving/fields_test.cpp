#include "engine/base/text/fields.h"

#include <algorithm>
#include <set>

#include "gtest/gtest.h"
#include "state/options.h"
#include "state/save_slot.h"

namespace {

// Converts to anything. A record has as many members as it can be initialised with of these.
struct Anything {
    template <class T>
    operator T() const;
};

template <class T, class... Found>
constexpr std::size_t MemberCount() {
    if constexpr (requires { T{Found()..., Anything()}; })
        return MemberCount<T, Found..., Anything>();
    else
        return sizeof...(Found);
}

template <class T>
constexpr std::size_t memberCount = MemberCount<T>();
template <>
constexpr std::size_t memberCount<SaveSlotData> =
    MemberCount<SavedState>() + MemberCount<SaveSlotData>() - 1;  // a base

template <class T>
void ExpectAllNamed(const std::string& path);

struct NamedFields {
    std::string path;
    std::set<std::string_view> names{};
    std::set<const void*> members{};

    template <class T>
    void operator()(std::string_view name, T& member) {
        names.insert(name);
        members.insert(&member);
        ExpectAllNamed<T>(path + "." + std::string(name));
    }
};

// Compares what Fields names with the members of the record, and of the records in it.
template <class T>
void ExpectAllNamed(const std::string& path) {
    if constexpr (Record<T>) {
        T record;
        NamedFields fields{path};
        record.Fields(fields);
        EXPECT_EQ(std::min(fields.names.size(), fields.members.size()), memberCount<T>)
            << path << ": Fields must name every member of this record, each under a name of its own. One that is left "
            << "out is lost when the game is loaded. Add f(\"member\", member).";
    } else if constexpr (SharedEntry<T>) {
        ExpectAllNamed<typename T::element_type>(path);
    } else if constexpr (requires { typename T::value_type; }) {
        ExpectAllNamed<typename T::value_type>(path);
    }
}

TEST(SavedRecords, NameAllTheirMembers) {
    ExpectAllNamed<SaveSlotData>("slot");
    ExpectAllNamed<SaveSlotHeaderSet>("slot_header");
    ExpectAllNamed<OptionData>("system");
    ExpectAllNamed<LanguageData>("language_settings");
}

}  // namespace
