#pragma once

#include <map>
#include <mutex>
#include <string>
#include <thread>

// A small HTTP server on this machine that can fail on purpose.
class FileServer {
public:
    enum class Fault { None, Status500, CutShort, WrongByte, TooLong, Stall };

    FileServer();
    ~FileServer();

    std::string Address() const;  // http://127.0.0.1:PORT
    void Serve(const std::string& path, std::string body);
    void Withdraw(const std::string& path);
    void FailNext(int count, Fault fault);
    int Requests() const;
    int Connections() const;  // opened so far

private:
    void Run();
    bool Answer(int connection);  // returns whether it stays open

    int m_Socket, m_Port = 0;
    mutable std::mutex m_Lock;
    std::map<std::string, std::string> m_Files;
    int m_Failures = 0, m_Requests = 0, m_Connections = 0;
    Fault m_Fault = Fault::None;
    std::thread m_Thread;
};
