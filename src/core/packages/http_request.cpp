#include "core/packages/http_request.h"

#include <cerrno>
#include <curl/curl.h>
#include <dlfcn.h>

namespace {

// The library is loaded by the first request. It brings thirty others along, and most starts fetch nothing.
struct Library {
    void* const handle = dlopen("libcurl.so.4", RTLD_LAZY);
#define FUNCTION(name) decltype(&curl_##name) const name = Find<decltype(&curl_##name)>("curl_" #name)
    FUNCTION(global_init);
    FUNCTION(easy_init);
    FUNCTION(easy_setopt);
    FUNCTION(easy_getinfo);
    FUNCTION(easy_strerror);
    FUNCTION(easy_cleanup);
    FUNCTION(multi_init);
    FUNCTION(multi_add_handle);
    FUNCTION(multi_perform);
    FUNCTION(multi_info_read);
    FUNCTION(multi_remove_handle);
#undef FUNCTION
    // All requests share its connections: opening one takes several round trips. Null if the library cannot be used.
    CURLM* const transfers = handle && global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK ? multi_init() : nullptr;

    template <class Function>
    Function Find(const char* name) const {
        return handle ? reinterpret_cast<Function>(dlsym(handle, name)) : nullptr;
    }
};

const Library& Curl() {
    static const Library library;
    return library;
}

bool g_HasCertificates = true;  // until a request finds none

bool IsThisMachine(std::string_view url) {
    constexpr std::string_view scheme = "http://";
    if (!url.starts_with(scheme)) return false;
    std::string_view host = url.substr(scheme.size(), url.find('/', scheme.size()) - scheme.size());
    if (const auto colon = host.find_last_not_of("0123456789"); colon != host.npos && host[colon] == ':')
        host = host.substr(0, colon);
    return host == "127.0.0.1" || host == "localhost" || host == "[::1]";
}

}  // namespace

struct HttpRequest::Transfer {
    ~Transfer() {
        Curl().multi_remove_handle(Curl().transfers, easy);
        Curl().easy_cleanup(easy);
    }
    CURL* const easy = Curl().easy_init();
    char problem[CURL_ERROR_SIZE] = "";  // with the host's name, the status or what is wrong with the certificate
};

bool HttpRequest::IsPossible() { return Curl().transfers && g_HasCertificates; }

HttpRequest::HttpRequest(std::string url, Options options) : m_Options(std::move(options)) {
    if (!m_Options.saveTo.empty()) m_File.open(m_Options.saveTo, std::ios::binary | std::ios::trunc);
    if (!m_File) FailToWrite();
    if (!Curl().transfers) m_Error = "libcurl is not installed";
    m_Done = Failed();
    if (!m_Done) Begin(url);
}

void HttpRequest::Begin(const std::string& url) {
    m_Transfer = std::make_unique<Transfer>();
    const auto set = [this](CURLoption option, auto value) { Curl().easy_setopt(m_Transfer->easy, option, value); };
    const bool isLocal = IsThisMachine(url);
    set(CURLOPT_URL, url.c_str());
    set(CURLOPT_PROTOCOLS_STR, isLocal ? "http" : "https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 5L);
    set(CURLOPT_FAILONERROR, 1L);
    set(CURLOPT_HTTP_VERSION, long{CURL_HTTP_VERSION_1_1});  // 2 would keep a connection on which a request stalled
    set(CURLOPT_FRESH_CONNECT, m_Options.newConnection ? 1L : 0L);
    if (m_Options.newConnection) set(CURLOPT_DNS_CACHE_TIMEOUT, 0L);  // the next answer may name another server first
    set(CURLOPT_MAXAGE_CONN, 9L);  // whole seconds; after 10 a router may have forgotten an idle one
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);       // or its end would wait for a name server that does not answer
    set(CURLOPT_CONNECTTIMEOUT, 20L);  // the first of several addresses gets half of it
    set(CURLOPT_TIMEOUT_MS, static_cast<long>(m_Options.timeout * 1000));
    set(CURLOPT_BUFFERSIZE, 512L * 1024);  // it is served once a frame
    set(CURLOPT_ERRORBUFFER, m_Transfer->problem);
    set(CURLOPT_WRITEFUNCTION, &HttpRequest::OnData);
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_PRIVATE, this);
    if (isLocal) set(CURLOPT_PROXY, "");
    Curl().multi_add_handle(Curl().transfers, m_Transfer->easy);
}

HttpRequest::~HttpRequest() = default;

std::size_t HttpRequest::OnData(char* data, std::size_t size, std::size_t count, void* request) {
    return static_cast<HttpRequest*>(request)->Take({data, size * count}) ? size * count : 0;
}

bool HttpRequest::Take(std::string_view data) {
    m_Received += static_cast<std::int64_t>(data.size());
    if (m_Received > m_Options.largest) {
        m_Error = "more data than announced";
        m_Cause = Cause::NotThere;
        return false;
    }
    if (m_Options.saveTo.empty()) {
        m_Body += data;
        return true;
    }
    m_File.write(data.data(), static_cast<std::streamsize>(data.size()));
    if (!m_File) FailToWrite();
    return m_Error.empty();
}

// Call it directly after the write.
void HttpRequest::FailToWrite() {
    m_IsDiskFull = errno == ENOSPC || errno == EDQUOT;
    m_Cause = Cause::Disk;
    m_Error = m_Options.saveTo.string() + " cannot be written";
}

bool HttpRequest::IsDone() {
    if (m_Done) return true;
    int running = 0, left = 0;
    Curl().multi_perform(Curl().transfers, &running);
    while (const CURLMsg* message = Curl().multi_info_read(Curl().transfers, &left)) {
        HttpRequest* request = nullptr;
        Curl().easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &request);
        if (message->msg == CURLMSG_DONE) request->Finish(message->data.result);
    }
    return m_Done;
}

void HttpRequest::Finish(int code) {
    m_Done = true;
    if (code == CURLE_SSL_CACERT_BADFILE) g_HasCertificates = false;
    if (code != CURLE_OK && m_Error.empty()) {
        m_Error = *m_Transfer->problem ? m_Transfer->problem : Curl().easy_strerror(static_cast<CURLcode>(code));
        long status = 0;
        Curl().easy_getinfo(m_Transfer->easy, CURLINFO_RESPONSE_CODE, &status);
        // Some file servers answer 403 for what they do not have.
        if (status == 403 || status == 404 || status == 410) m_Cause = Cause::NotThere;
    }
    if (!m_File.is_open()) return;
    m_File.close();
    if (!m_File && m_Error.empty()) FailToWrite();
}
