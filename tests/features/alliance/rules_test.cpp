// The rules of titles and of what is typed.
#include <gtest/gtest.h>

#include "game/features/alliance/alliance_texts.h"
#include "game/features/alliance/members/member_rights.h"
#include "game/features/alliance/settings/renaming_sections.h"

// Checks two sets of pure rules without any window or database. The first test gives MemberRights
// a pair of titles, the acting member's and the other one's, and turns the answers of its five
// methods into a string of letters. The second passes typed text to the functions that admit a
// character, tidy a name or judge a rank name.
TEST(AllianceRules, TitlesDecideWhatMayBeDone) {
  struct Case {
    MemberRights rights;
    std::string allowed;  // Application, Promote, Demote, Kick, Transfer
  };
  // The letters must stand in the order in which found is built, or the strings differ although
  // the rights agree. Title 4 may demote and kick a 3 but not promote him, as he would draw level;
  // a 1 can be promoted but not demoted any further.
  for (const auto& [rights, allowed] : std::initializer_list<Case>{{{6, 3}, "PDKT"},
                                                                   {{6, 4}, "DKT"},
                                                                   {{6, 5}, "DKT"},
                                                                   {{6, 0}, "A"},
                                                                   {{4, 4}, ""},
                                                                   {{4, 3}, "DK"},
                                                                   {{4, 1}, "PK"},
                                                                   {{3, 0}, ""},
                                                                   {{3, 1}, "P"},
                                                                   {{3, 2}, "D"},
                                                                   {{2, 1}, ""},
                                                                   {{0, 1}, ""}}) {
    const std::string found = std::string(rights.MayDecideOnApplication() ? "A" : "") +
                              (rights.MayPromote() ? "P" : "") + (rights.MayDemote() ? "D" : "") +
                              (rights.MayKickOut() ? "K" : "") + (rights.MayTransferLeadership() ? "T" : "");
    EXPECT_EQ(found, allowed) << rights.own << " on " << rights.other;
  }
}

TEST(AllianceRules, LimitsCountBytes) {
  // Both texts have 21 bytes. The first still takes a character because the spaces at its ends do
  // not count, which leaves 19 bytes; the seven characters of three bytes each are already too
  // many. A result of 0 refuses the character.
  EXPECT_EQ(AllianceModule::AllianceNameValidator(" " + std::string(19, 'a') + " ", 0, u'王'), u'王');
  EXPECT_EQ(AllianceModule::AllianceNameValidator("王王王王王王王", 0, u'a'), 0);
  // 0xD83D is only the first half of a UTF-16 pair, so it is refused even where there is plenty of
  // room.
  EXPECT_EQ(AllianceModule::AllianceNameValidator("", 0, 0xD83D), 0);
  // The wide space counts as a space and is cut off like the plain one, the line break is dropped
  // from the middle, and square brackets become their full-width forms.
  EXPECT_EQ(AllianceTexts::ProcessName("\u3000[A\nB] "), "【AB】");
  // Ten bytes fit, as in "Old Guard1", and so do three characters of three bytes each.
  for (const char* fit : {"Sir", "Old Guard1", "王王王"}) {
    EXPECT_TRUE(IsFitRankName(fit)) << fit;
  }
  // These fail for different reasons: two bytes are too few, eleven and twelve are too many, and
  // the last two have a fitting length but contain a hyphen or an accented letter.
  for (const char* unfit : {"Al", "Old Guard12", "王王王王", "Co-lord", "Élu"}) {
    EXPECT_FALSE(IsFitRankName(unfit)) << unfit;
  }
}
