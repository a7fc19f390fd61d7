#pragma once

#include <csignal>
#include <sys/resource.h>

// While it lives, no file can be written.
class FullDisk {
public:
    FullDisk() {
        getrlimit(RLIMIT_FSIZE, &m_Before);
        const rlimit nothing{1, m_Before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &nothing);
    }
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &m_Before);
        std::signal(SIGXFSZ, m_Handler);
    }
    FullDisk(const FullDisk&) = delete;
    FullDisk& operator=(const FullDisk&) = delete;

private:
    rlimit m_Before{};
    void (*m_Handler)(int) = std::signal(SIGXFSZ, SIG_IGN);
};
