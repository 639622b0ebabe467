/*
 * Checks that ids count on from the start value and wrap past zero to 1.
 */
#include "dtm/base/IdGenerator.h"

#include <gtest/gtest.h>

TEST(IdGenerator, StartsAtTwoAndNeverGivesZero) {
    EXPECT_EQ(CIdGenerator().GetId(), 2U);

    CIdGenerator last(0xFFFFFFFE);
    EXPECT_EQ(last.GetId(), 0xFFFFFFFFU);
    EXPECT_EQ(last.GetId(), 1U);
    EXPECT_EQ(last.GetId(), 2U);
}
