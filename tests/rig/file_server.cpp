#include "rig/file_server.h"

#include <arpa/inet.h>
#include <fmt/core.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>
#include <vector>

FileServer::FileServer() : m_Socket(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    bind(m_Socket, reinterpret_cast<sockaddr*>(&address), size);
    getsockname(m_Socket, reinterpret_cast<sockaddr*>(&address), &size);
    m_Port = ntohs(address.sin_port);
    listen(m_Socket, 16);
    m_Thread = std::thread([this] { Run(); });
}

FileServer::~FileServer() {
    shutdown(m_Socket, SHUT_RDWR);
    m_Thread.join();
    close(m_Socket);
}

std::string FileServer::Address() const { return fmt::format("http://127.0.0.1:{}", m_Port); }

void FileServer::Serve(const std::string& path, std::string body) {
    const std::scoped_lock lock(m_Lock);
    m_Files[path] = std::move(body);
}

void FileServer::Withdraw(const std::string& path) {
    const std::scoped_lock lock(m_Lock);
    m_Files.erase(path);
}

void FileServer::FailNext(int count, Fault fault) {
    const std::scoped_lock lock(m_Lock);
    m_Failures = count;
    m_Fault = fault;
}

int FileServer::Requests() const {
    const std::scoped_lock lock(m_Lock);
    return m_Requests;
}

int FileServer::Connections() const {
    const std::scoped_lock lock(m_Lock);
    return m_Connections;
}

void FileServer::Run() {
    std::vector<pollfd> sockets{{m_Socket, POLLIN, 0}};  // then the open connections
    while (poll(sockets.data(), sockets.size(), -1) > 0) {
        std::erase_if(sockets, [this](const pollfd& socket) {
            const bool ends = socket.fd != m_Socket && socket.revents && !Answer(socket.fd);
            if (ends) close(socket.fd);
            return ends;
        });
        if (!sockets[0].revents) continue;
        const int connection = accept(m_Socket, nullptr, nullptr);
        if (connection < 0) break;
        sockets.push_back({connection, POLLIN, 0});
        const std::scoped_lock lock(m_Lock);
        ++m_Connections;
    }
    for (std::size_t i = 1; i < sockets.size(); ++i) close(sockets[i].fd);
}

bool FileServer::Answer(int connection) {
    std::string request(4096, '\0');
    const auto length = recv(connection, request.data(), request.size(), 0);
    if (length <= 0) return false;
    request.resize(static_cast<std::size_t>(length));
    const auto begin = request.find(' ') + 1;
    const std::scoped_lock lock(m_Lock);
    ++m_Requests;
    const auto file = m_Files.find(request.substr(begin, request.find(' ', begin) - begin));
    const Fault fault = m_Failures > 0 ? m_Fault : Fault::None;
    m_Failures -= m_Failures > 0;

    std::string body = file == m_Files.end() ? "" : file->second;
    const char* status = file == m_Files.end() ? "404 Not Found" : fault == Fault::Status500 ? "500 Oops" : "200 OK";
    if (fault == Fault::WrongByte) body[body.size() / 2] ^= 1;
    if (fault == Fault::TooLong) body += body;
    std::string answer = fmt::format("HTTP/1.1 {}\r\nContent-Length: {}\r\n\r\n", status, body.size());
    if (fault == Fault::CutShort || fault == Fault::Stall) body.resize(body.size() / 2);
    answer += body;
    send(connection, answer.data(), answer.size(), MSG_NOSIGNAL);
    return fault != Fault::CutShort;
}
