#include "engine/base/storage/store_disk.h"

#include <cerrno>
#include <cstdio>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

bool ExchangeFiles(const fs::path& one, const fs::path& other) {
    return renameat2(AT_FDCWD, one.c_str(), AT_FDCWD, other.c_str(), RENAME_EXCHANGE) == 0;
}

std::error_code Sync(const fs::path& file) {
    const int descriptor = open(file.c_str(), O_RDONLY | O_CLOEXEC);
    const int problem = descriptor < 0 || fsync(descriptor) != 0 ? errno : 0;
    if (descriptor >= 0) close(descriptor);
    return {problem, std::generic_category()};
}

FileStamp::FileStamp(const fs::path& file) {
    struct stat status{};
    if (stat(file.c_str(), &status) != 0) return;
    inode = status.st_ino;
    size = status.st_size;
    seconds = status.st_mtim.tv_sec;
    nanoseconds = status.st_mtim.tv_nsec;
}

FileLock::FileLock(const fs::path& file)
    : m_Descriptor(open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)),
      m_IsHeldElsewhere(m_Descriptor >= 0 && flock(m_Descriptor, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {}

FileLock::~FileLock() {
    if (m_Descriptor >= 0) close(m_Descriptor);
}
