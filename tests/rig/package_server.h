#pragma once

#include <filesystem>
#include <string>

#include "core/asset_bundle_info.h"
#include "rig/file_server.h"

// A player's machine with folders of its own, and a server that offers packages and can fail on purpose.
class PackageServer : public FileServer {
public:
    PackageServer();
    ~PackageServer();

    void SetShipped(bool shipped);  // whether the packages came with the program
    // A package with the asset "text" and, to tell packages apart, an empty one of its own name.
    void Offer(const std::string& name, const std::string& text);

    const std::filesystem::path folder;
    AssetBundleInfo index;
};
