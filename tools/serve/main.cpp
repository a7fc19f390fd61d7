// serve PACKAGES: a file server on this machine for the packages of the content compiler, under the names by which the
// game asks for them. Prints its address, then serves until it is stopped.

#include <filesystem>
#include <fmt/core.h>
#include <map>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include "core/common/system_define.h"
#include "core/packages/asset_bundle_info.h"
#include "core/packages/package_places.h"

namespace {

// Paths on the server to files.
std::map<std::string, std::filesystem::path> Offer(const std::filesystem::path& folder) {
    std::map<std::string, std::filesystem::path> offered;
    const auto index = PackagePlaces::FileExistsRead(folder / PackagePlaces::AssetInfoName);
    AssetBundleInfo info;
    if (!index || !AssetBundleInfo::Accept(*index, info)) return offered;
    const std::string base = "/" + std::to_string(BuildParam::ASSET_BUNDLE_VERSION) + "/";
    offered[base + PackagePlaces::IndexName()] = folder / PackagePlaces::AssetInfoName;
    for (const auto& record : info.records) offered[base + record.FileName()] = folder / record.s1;
    return offered;
}

void Send(int connection, std::string_view bytes) {
    while (!bytes.empty()) {
        const auto sent = send(connection, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        if (sent <= 0) return;
        bytes.remove_prefix(static_cast<std::size_t>(sent));
    }
}

void Answer(int connection, const std::map<std::string, std::filesystem::path>& offered) {
    std::string request(4096, '\0');
    const auto length = recv(connection, request.data(), request.size(), 0);
    request.resize(length > 0 ? static_cast<std::size_t>(length) : 0);
    const auto begin = request.find(' ') + 1;
    const auto file = offered.find(request.substr(begin, request.find(' ', begin) - begin));
    const auto bytes = file == offered.end() ? std::nullopt : PackagePlaces::FileExistsRead(file->second);
    Send(connection, fmt::format("HTTP/1.1 {}\r\nContent-Length: {}\r\nConnection: close\r\n\r\n",
                                 bytes ? "200 OK" : "404 Not Found", bytes ? bytes->size() : 0));
    if (bytes) Send(connection, *bytes);
    close(connection);
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 2) {
        fmt::print(stderr, "usage: serve PACKAGES\n");
        return 2;
    }
    const auto offered = Offer(std::filesystem::path(arguments[1]) / std::to_string(BuildParam::ASSET_BUNDLE_VERSION));
    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    if (offered.empty() || bind(listener, reinterpret_cast<sockaddr*>(&address), size) != 0 ||
        listen(listener, 16) != 0) {
        fmt::print(stderr, "serve: {} cannot be served\n", arguments[1]);
        return 1;
    }
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    fmt::print("http://127.0.0.1:{}\n", ntohs(address.sin_port));
    std::fflush(stdout);
    for (int connection; (connection = accept(listener, nullptr, nullptr)) >= 0;) Answer(connection, offered);
}
