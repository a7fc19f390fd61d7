#include "core/http_request.h"

#include <curl/curl.h>

namespace {

bool IsThisMachine(const std::string& url) {
    for (const char* local : {"http://127.0.0.1", "http://localhost", "http://[::1]"}) {
        const std::size_t length = std::string_view(local).size();
        if (url.compare(0, length, local) == 0 && (url.size() == length || url[length] == ':' || url[length] == '/')) return true;
    }
    return false;
}

}  // namespace

struct HttpRequest::Curl {
    Curl() {
        static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
        (void)ready;
        multi = curl_multi_init();
        easy = curl_easy_init();
    }
    ~Curl() {
        curl_multi_remove_handle(multi, easy);
        curl_easy_cleanup(easy);
        curl_multi_cleanup(multi);
    }
    CURLM* multi;
    CURL* easy;
};

HttpRequest::HttpRequest(std::string url, Options options) : m_Options(std::move(options)), m_Curl(std::make_unique<Curl>()) {
    if (!m_Options.saveTo.empty()) m_File.open(m_Options.saveTo, std::ios::binary | std::ios::trunc);
    if (!m_Options.saveTo.empty() && !m_File) {
        m_Error = m_Options.saveTo.string() + " cannot be written";
        m_Done = true;
        return;
    }
    CURL* easy = m_Curl->easy;
    const bool isLocal = IsThisMachine(url);
    curl_easy_setopt(easy, CURLOPT_URL, url.c_str());
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, isLocal ? "http" : "https");
    curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "https");
    curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(easy, CURLOPT_FAILONERROR, 1L);
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_TIMEOUT_MS, static_cast<long>(m_Options.timeout * 1000));
    curl_easy_setopt(easy, CURLOPT_BUFFERSIZE, 512L * 1024);  // it is served once a frame
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, &HttpRequest::OnData);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, this);
    if (isLocal) curl_easy_setopt(easy, CURLOPT_PROXY, "");
    curl_multi_add_handle(m_Curl->multi, easy);
}

HttpRequest::~HttpRequest() = default;

std::size_t HttpRequest::OnData(char* data, std::size_t size, std::size_t count, void* request) {
    return static_cast<HttpRequest*>(request)->Take({data, size * count}) ? size * count : 0;
}

bool HttpRequest::Take(std::string_view data) {
    m_Received += static_cast<std::int64_t>(data.size());
    if (m_Options.largest > 0 && m_Received > m_Options.largest) {
        m_Error = "more data than announced";
        return false;
    }
    if (m_Options.saveTo.empty()) {
        m_Body += data;
        return true;
    }
    m_File.write(data.data(), static_cast<std::streamsize>(data.size()));
    if (!m_File) m_Error = m_Options.saveTo.string() + " cannot be written";
    return m_Error.empty();
}

bool HttpRequest::IsDone() {
    if (m_Done) return true;
    int running = 0, left = 0;
    curl_multi_perform(m_Curl->multi, &running);
    while (const CURLMsg* message = curl_multi_info_read(m_Curl->multi, &left))
        if (message->msg == CURLMSG_DONE) Finish(message->data.result);
    return m_Done;
}

void HttpRequest::Finish(int code) {
    m_Done = true;
    if (code != CURLE_OK && m_Error.empty()) m_Error = curl_easy_strerror(static_cast<CURLcode>(code));
    if (!m_File.is_open()) return;
    m_File.close();
    if (!m_File && m_Error.empty()) m_Error = m_Options.saveTo.string() + " cannot be written";
}
