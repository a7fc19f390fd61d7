#pragma once

#include "rules/party.h"

namespace MenuRules {

using Rules::Member, Rules::partySize;

}  // namespace MenuRules
