// The rules at work on a whole world: filling a new one, and running operations in transactions of their own.
#pragma once

#include <filesystem>
#include <functional>

#include "server/rules/operation.h"
#include "server/world/world.h"

namespace server {

struct WorldOptions {
  Account newcomer = Account::Seasoned;  // what a player whom the world doesn't know gets
  bool areNeighboursStill = false;
};

/// Fills a new world by the OnNewWorld hooks, and lets any world follow these options from now on.
void PrepareWorld(World& world, const WorldOptions& options);

/// The numbers of all rows in the packed tables.
Content ContentOf(const std::filesystem::path& content);

/// Runs an operation and keeps or undoes it; then runs what it has made due. For use within World::Work.
Outcome Perform(World& world, int64_t uid, std::string_view operation, const Json& arguments);

/// One World::Work with one transaction, for the services beside the game. What `work` throws undoes it and
/// is reported.
void Transact(World& world, int64_t uid, const std::function<void(Call&)>& work);

}  // namespace server
