// Collections. The player's row and the pieces' requirements name a piece by its item.
#include <algorithm>

#include "server/db/user_collect.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/goods.h"
#include "server/op/collect.h"
#include "server/rules/operation.h"
#include "server/table/collect_combine.h"
#include "server/table/collect_main.h"
#include "server/table/first_piece.h"

namespace server {
namespace {

// The numbers are stored in the player's row, and their order matters: PieceIn compares them to
// tell a step already taken from one not yet open.
enum class PieceState : int64_t { Locked = 0, Unlocked = 1, Collected = 2 };

// The values of UnlockType.
constexpr int64_t UnlockedAtFirst = 1;
constexpr int64_t NeedsDonations = 2;

int64_t ItemOfPiece(const table::CollectMain& piece) {
  return std::stoll(piece.Id);
}

// The player's row holds only pieces whose state was set. For the others, and for a stored 0, the
// table decides: pieces with UnlockType 1 count as unlocked from the start, the rest as locked.
PieceState StateOfPiece(Call& call, int64_t item) {
  if (const int64_t stored = call.Get<db::UserCollect>(call.uid).collect_status.Get(item)) {
    return static_cast<PieceState>(stored);
  }
  return Row<table::CollectMain>(std::to_string(item)).UnlockType == UnlockedAtFirst ? PieceState::Unlocked
                                                                                     : PieceState::Locked;
}

void SetPieceState(Call& call, int64_t item, PieceState state) {
  call.Own<db::UserCollect>().collect_status[item] = static_cast<int64_t>(state);
}

void RequireOpenCollection(Call& call) {
  Require(StrongholdLevel(call) >= WholeConstant("collect_unlock_level"), refusal::Locked);
}

/// The piece that a request names, which must be in that state.
const table::CollectMain& PieceIn(Call& call, const std::string& id, PieceState wanted) {
  RequireOpenCollection(call);
  const auto& piece = Row<table::CollectMain>(id);
  const PieceState state = StateOfPiece(call, ItemOfPiece(piece));
  // Unlocking a collected piece compares 2 with 0 and is refused as AlreadyDone. Collecting a
  // locked one compares 0 with 1 and is refused as Locked.
  Require(state == wanted, state > wanted ? refusal::AlreadyDone : refusal::Locked);
  return piece;
}

void RequireCollected(Call& call, int64_t item) {
  Require(StateOfPiece(call, item) == PieceState::Collected, refusal::Locked);
}

void GiveFirstPieces(Call& call, Account account) {
  // Makes the row for each new player, also for those who get no first pieces.
  call.Own<db::UserCollect>();
  if (account == Account::Seasoned) {
    for (const auto& first : Rows<table::FirstPiece>()) {
      SetPieceState(call, std::stoll(first.Id),
                    first.IsCollected ? PieceState::Collected : PieceState::Unlocked);
    }
  }
}

const OnNewPlayer giveFirstPieces(&GiveFirstPieces);

}  // namespace

OPERATION(Collect, GetInfo) {
  call.Show(call.Get<db::UserCollect>(call.uid));
}

OPERATION(Collect, Donate) {
  const auto& piece = PieceIn(call, in.s_collect_main, PieceState::Locked);
  Amounts& given = call.Own<db::UserCollect>().collect_donate[ItemOfPiece(piece)];
  // The upper bound is what the piece still lacks of this item: with 5 needed and 3 given, at most
  // 2 more. An item that the piece doesn't ask for has a bound of 0.
  RequireCount(in.donate_num, piece.NeedDonate.Get(in.i_item) - given.Get(in.i_item));
  // Only items that are themselves collected pieces can be donated.
  RequireCollected(call, in.i_item);
  Pay(call, {{in.i_item, in.donate_num}});
  // Noted only after the payment, so that a refused payment doesn't count as a donation.
  given[in.i_item] += in.donate_num;
}

OPERATION(Collect, Unlock) {
  const auto& piece = PieceIn(call, in.s_collect_main, PieceState::Locked);
  // These pieces are required whatever the UnlockType is; donations come on top for those with
  // type 2.
  for (const int64_t item : piece.Precondition) {
    RequireCollected(call, item);
  }
  if (piece.UnlockType == NeedsDonations) {
    Require(Covers(call.Own<db::UserCollect>().collect_donate[ItemOfPiece(piece)], piece.NeedDonate),
            refusal::Locked);
  }
  SetPieceState(call, ItemOfPiece(piece), PieceState::Unlocked);
}

OPERATION(Collect, SetCollected) {
  const auto& piece = PieceIn(call, in.s_collect_main, PieceState::Unlocked);
  // The cost comes first: if it can't be paid, the piece stays unlocked and there is no reward.
  Pay(call, piece.CollectCost);
  SetPieceState(call, ItemOfPiece(piece), PieceState::Collected);
  Grant(call, piece.CollectReward);
}

OPERATION(Collect, Combine) {
  RequireOpenCollection(call);
  const auto& combination = Row<table::CollectCombine>(in.i_collect_combine);
  // Having enough of an item isn't sufficient. It must also be marked as collected before it can
  // be used up.
  for (const auto& [item, count] : combination.CombineCost) {
    RequireCollected(call, item);
  }
  Pay(call, combination.CombineCost);
  // Counts how often this combination was made. The first time brings FirstTimeReward in place of
  // the usual rewards, and each later time brings the item and resource rewards.
  if (++call.Own<db::UserCollect>().collect_combine[in.i_collect_combine] == 1) {
    Grant(call, combination.FirstTimeReward);
  } else {
    Grant(call, combination.ItemlistReward);
    Grant(call, combination.ResourceMainReward);
  }
}

}  // namespace server
