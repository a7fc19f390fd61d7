#include <openssl/evp.h>

#include "core/common/q_save_data.h"
#include "core/common/system_define.h"

namespace {

constexpr std::size_t blockSize = 16;

bool IsOn() { return SystemDefine::I().GetSystemDefineData("SAVE_DATA_CRIPT"); }

// Both ways alike: whole blocks in, as many bytes out.
std::string RunCipher(std::string bytes, bool encrypts) {
    const auto& settings = BuildSettings::I();
    const auto data = [](auto& text) { return reinterpret_cast<const unsigned char*>(text.data()); };
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  EVP_CIPHER_CTX_free);
    std::string result(bytes.size(), '\0');
    int length = 0;
    const bool done = EVP_CipherInit_ex(context.get(), EVP_aes_128_cbc(), nullptr, data(settings.saveKey),
                                        data(settings.saveVector), encrypts) &&
                      EVP_CIPHER_CTX_set_padding(context.get(), 0) &&
                      EVP_CipherUpdate(context.get(), reinterpret_cast<unsigned char*>(result.data()), &length,
                                       data(bytes), static_cast<int>(bytes.size()));
    return done ? result : std::string();
}

}  // namespace

std::string qSavedataCript::Problem() {
    const auto& settings = BuildSettings::I();
    if (!IsOn() || (settings.saveKey.size() == blockSize && settings.saveVector.size() == blockSize)) return {};
    return "the build enciphers saved games, but its settings hold no key and vector of 16 characters each";
}

std::string qSavedataCript::Encrypt(std::string_view text) {
    if (text.empty() || !IsOn()) return std::string(text);
    std::string bytes(text);
    bytes.resize((bytes.size() + blockSize - 1) / blockSize * blockSize);
    bytes = RunCipher(std::move(bytes), true);
    std::string base64((bytes.size() + 2) / 3 * 4, '\0');
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(base64.data()),
                    reinterpret_cast<const unsigned char*>(bytes.data()), static_cast<int>(bytes.size()));
    return base64;
}

std::string qSavedataCript::Decrypt(std::string_view cryptText) {
    if (cryptText.empty() || !IsOn()) return std::string(cryptText);
    if (cryptText.size() % 4 != 0 || !Problem().empty()) return {};
    std::string bytes(cryptText.size() / 4 * 3, '\0');
    const int length =
        EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                        reinterpret_cast<const unsigned char*>(cryptText.data()), static_cast<int>(cryptText.size()));
    if (length < 0) return {};
    bytes.resize(bytes.size() / blockSize * blockSize);  // Base64 fills its last group up
    std::string text = RunCipher(std::move(bytes), false);
    text.resize(text.find_last_not_of('\0') + 1);
    return text;
}
