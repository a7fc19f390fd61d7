#include "engine/stage/view/terrain_data.h"

#include <algorithm>
#include <cstring>
#include <glm/common.hpp>
#include <glm/gtx/intersect.hpp>
#include <type_traits>

namespace {

constexpr std::string_view signature = "terrain 2\n";
constexpr int largestPicture = 8192;

// The one list of what a file holds, for the writer and the reader.
void Transfer(auto& file, auto& data) {
    file(data.layout);
    file(data.vertices);
    file(data.indices);
    file(data.patches);
    file(data.props);
    file(data.sprites);
    file(data.bands);
    file(data.ripples);
}

template <class T>
concept Plain = std::is_trivially_copyable_v<T>;

// Plain values are stored as they are in memory, lists and strings behind their length.
struct Writer {
    std::string bytes{signature};

    void operator()(const Plain auto& value) { bytes.append(reinterpret_cast<const char*>(&value), sizeof value); }
    void operator()(const auto& list) {
        (*this)(static_cast<std::uint32_t>(list.size()));
        for (const auto& item : list) (*this)(item);
    }
};

struct Reader {
    std::string_view bytes;
    bool failed = false;

    void operator()(Plain auto& value) { Take(&value, sizeof value); }
    template <class List>
    void operator()(List& list) {
        using Item = typename List::value_type;
        std::uint32_t count = 0;
        (*this)(count);
        failed = failed || count > bytes.size() / (Plain<Item> ? sizeof(Item) : sizeof count);
        if (failed || count == 0) return;
        list.resize(count);
        if constexpr (Plain<Item>)
            Take(list.data(), count * sizeof(Item));
        else
            for (auto& item : list) (*this)(item);
    }
    void Take(void* to, std::size_t size) {
        failed = failed || size > bytes.size();
        if (failed) return;
        std::memcpy(to, bytes.data(), size);
        bytes.remove_prefix(size);
    }
};

bool IsSound(const TerrainData& data) {
    const glm::ivec2 texels = data.layout.texels;
    if (std::min(texels.x, texels.y) < 1 || std::max(texels.x, texels.y) > largestPicture) return false;
    const auto bands = static_cast<std::size_t>((texels.y + TerrainData::bandHeight - 1) / TerrainData::bandHeight);
    const auto isVertex = [&](std::uint32_t index) { return index < data.vertices.size(); };
    const auto hasTriangles = [&](const TerrainData::Patch& patch) {
        return patch.indexCount % 3 == 0 && std::uint64_t{patch.firstIndex} + patch.indexCount <= data.indices.size();
    };
    const auto hasSprites = [&](const TerrainData::Prop& prop) {
        return prop.kind == TerrainData::Prop::Glow ||
               (prop.frameCount > 0 && std::uint64_t{prop.firstSprite} + prop.frameCount <= data.sprites.size());
    };
    return data.bands.size() == bands && std::ranges::all_of(data.indices, isVertex) &&
           std::ranges::all_of(data.patches, hasTriangles) && std::ranges::all_of(data.props, hasSprites);
}

// Whether the ray is above or below the patch while it is within the patch's range of heights.
bool MayHit(const Ray& ray, const TerrainData::Patch& patch) {
    if (ray.direction.y == 0) return true;
    constexpr float slack = 0.01f;
    const glm::vec3 a = ray.At((patch.min.y - ray.origin.y) / ray.direction.y);
    const glm::vec3 b = ray.At((patch.max.y - ray.origin.y) / ray.direction.y);
    const glm::vec3 min = glm::min(a, b) - slack, max = glm::max(a, b) + slack;
    return min.z <= patch.max.z && max.z >= patch.min.z && min.x <= patch.max.x && max.x >= patch.min.x;
}

}  // namespace

std::string TerrainData::Write() const {
    Writer writer;
    Transfer(writer, *this);
    return std::move(writer.bytes);
}

std::optional<TerrainData> TerrainData::Read(std::string_view bytes) {
    if (!bytes.starts_with(signature)) return std::nullopt;
    Reader reader{bytes.substr(signature.size())};
    TerrainData data;
    Transfer(reader, data);
    if (reader.failed || !IsSound(data)) return std::nullopt;
    return data;
}

std::optional<glm::vec3> TerrainData::Raycast(const Ray& ray, float maxDistance) const {
    std::optional<glm::vec3> hit;
    for (const Patch& patch : patches) {
        if (!MayHit(ray, patch)) continue;
        const auto corners = IndicesOf(patch);
        for (std::size_t i = 0; i < corners.size(); i += 3) {
            glm::vec2 within;
            float distance = 0;
            if (glm::intersectRayTriangle(ray.origin, ray.direction, vertices[corners[i]].position,
                                          vertices[corners[i + 1]].position, vertices[corners[i + 2]].position, within,
                                          distance) &&
                distance >= 0 && distance <= maxDistance)
                hit = ray.At(maxDistance = distance);
        }
    }
    return hit;
}
