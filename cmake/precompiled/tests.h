// Precompiled for the tests of screens.
#include <gtest/gtest.h>

#include "screens.h"
