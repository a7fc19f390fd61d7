#pragma once

// Queries about one maker's phones, whose cut-outs the safe area covers already.
namespace iPhoneParam {

constexpr bool isIPhoneScreenType() { return false; }
constexpr float GetIPhoneScreenPoint() { return 1; }

}  // namespace iPhoneParam
