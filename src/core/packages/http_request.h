#pragma once

#include <cstdint>
#include <filesystem>
#include <fstream>
#include <memory>
#include <string>

// One GET request to a file server, advanced by calling IsDone once a frame. It allows only HTTPS with a verified
// certificate, and plain HTTP to this machine.
class HttpRequest {
public:
    // Why a request failed.
    enum class Cause {
        Connection,  // or a server in trouble: another attempt may succeed
        NotThere,    // the server has no such file, or a longer one
        Disk         // the body could not be written
    };

    struct Options {
        std::int64_t largest = INT64_MAX;  // bytes; a longer body fails
        double timeout = 0;                // seconds for the whole request; 0: none
        std::filesystem::path saveTo;      // streams the body there; empty: into memory
        bool newConnection = false;        // looks up the server anew: the last may be the faulty one of several
    };

    // False if this machine lacks libcurl or, as the first request finds, the CA certificates.
    static bool IsPossible();

    HttpRequest(std::string url, Options options);
    ~HttpRequest();  // aborts a running request

    bool IsDone();
    bool Failed() const { return !m_Error.empty(); }
    const std::string& Error() const { return m_Error; }
    Cause FailureCause() const { return m_Cause; }
    bool IsDiskFull() const { return m_IsDiskFull; }
    const std::string& Body() const { return m_Body; }
    std::int64_t Received() const { return m_Received; }

private:
    struct Transfer;

    void Begin(const std::string& url);
    static std::size_t OnData(char* data, std::size_t size, std::size_t count, void* request);
    bool Take(std::string_view data);
    void FailToWrite();
    void Finish(int code);

    Options m_Options;
    std::unique_ptr<Transfer> m_Transfer;
    std::ofstream m_File;
    std::string m_Body, m_Error;
    std::int64_t m_Received = 0;
    Cause m_Cause = Cause::Connection;
    bool m_Done = false, m_IsDiskFull = false;
};
