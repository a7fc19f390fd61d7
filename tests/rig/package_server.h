#pragma once

#include <filesystem>
#include <string>

#include "core/packages/asset_bundle_info.h"
#include "rig/file_server.h"

// A player's machine with folders of its own, and a server that offers packages and can fail on purpose.
class PackageServer : public FileServer {
public:
    PackageServer();
    ~PackageServer();

    void SetShipped(bool shipped);      // whether the packages came with the program
    void SetReachable(bool reachable);  // otherwise the game knows an address where nobody listens
    // For the rest of the process. Call it before the first request.
    static void HideLibcurl();
    // A package, on the server and among the shipped ones, in place of the last one of that name. To tell packages
    // apart it has an empty asset of its own name.
    void Offer(const std::string& name, std::map<std::string, std::string> assets);

    const std::filesystem::path folder;
    AssetBundleInfo index;
};
