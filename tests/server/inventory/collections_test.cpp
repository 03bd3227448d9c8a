// Unlocking, collecting and exchanging pieces.
#include "server/op/collect.h"
#include "server/table/collect_combine.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

// Takes pieces through unlocking, handing in, donating and exchanging, where the order of the
// calls is itself under test: the same order is refused at first and accepted once the step before
// it is done. Collect() gives the piece that it hands in at once, so pieces given beforehand stay
// in the bag as spares. The orders want a piece's goods id as text, which Piece() makes.
class Collections : public ServerTest {
 protected:
  static std::string Piece(const std::string& name) { return std::to_string(GoodsId("piece_" + name)); }
  void Collect(const std::string& name) {
    Give("piece_" + name, 1);
    Do(op::CollectSetCollected{Piece(name)});
  }
};

TEST_F(Collections, APieceIsUnlockedThenHandedInOnce) {
  // The owl is refused for want of the piece and not for a lock, so it can be handed in without
  // unlocking.
  EXPECT_TRUE(IsRefused(op::CollectSetCollected{Piece("owl")}, refusal::LackOfItems));
  EXPECT_TRUE(IsRefused(op::CollectSetCollected{Piece("parrot")}, refusal::Locked));
  EXPECT_TRUE(IsRefused(op::CollectUnlock{Piece("parrot")}, refusal::Locked));
  EXPECT_TRUE(IsRefused(op::CollectUnlock{"no piece"}, refusal::NotFound));
  const int64_t rewards = Has("item_gold_10k");
  Collect("owl");
  EXPECT_EQ(Has("item_gold_10k"), rewards + 1);
  EXPECT_EQ(Has("piece_owl"), 0);
  EXPECT_TRUE(IsRefused(op::CollectSetCollected{Piece("owl")}, refusal::AlreadyDone));
  Do(op::CollectUnlock{Piece("parrot")});
  EXPECT_TRUE(IsRefused(op::CollectUnlock{Piece("parrot")}, refusal::AlreadyDone));
}

TEST_F(Collections, DonationsAddUpToWhatIsNeededAndNoFurther) {
  const op::CollectDonate oneOwl{Piece("peacock"), GoodsId("piece_owl"), 1};
  Give("piece_owl", 5);
  EXPECT_TRUE(IsRefused(oneOwl, refusal::Locked));
  Collect("owl");
  Do(op::CollectUnlock{Piece("parrot")});
  Collect("parrot");
  Do(oneOwl);
  // One donated owl is not enough, the second completes the sum, and a third is too many.
  EXPECT_TRUE(IsRefused(op::CollectUnlock{Piece("peacock")}, refusal::Locked));
  Do(oneOwl);
  EXPECT_TRUE(IsRefused(oneOwl, refusal::TooMany));
  Do(op::CollectUnlock{Piece("peacock")});
  // Collect() adds an owl and hands one in, and two were donated: 5 + 1 - 1 - 2 = 3.
  EXPECT_EQ(Has("piece_owl"), 3);
}

TEST_F(Collections, AnExchangeNeedsCollectedPiecesAndSpareOnes) {
  const op::CollectCombine pair{IdOf<table::CollectCombine>("collection_birds_1")};
  Give("piece_owl", 1);
  Give("piece_swan", 1);
  EXPECT_TRUE(IsRefused(pair, refusal::Locked));
  Collect("owl");
  Collect("swan");
  Do(pair);
  // The first exchange used up the spare owl and swan.
  EXPECT_TRUE(IsRefused(pair, refusal::LackOfItems));
}

TEST_F(Collections, ANewCityHasNoCollection) {
  uid = AddPlayer(Account::New);
  Give("piece_owl", 1);
  EXPECT_TRUE(IsRefused(op::CollectSetCollected{Piece("owl")}, refusal::Locked));
}

}  // namespace
}  // namespace server
