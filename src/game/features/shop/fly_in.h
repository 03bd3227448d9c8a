// Shows what the player has just been given on its way to the bag or the resource bar.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <vector>

#include "game/base/amounts.h"

struct Reward;

void FlyIn(int32_t goodsId, int64_t amount);
void FlyIn(const std::vector<Reward>& rewards);
void FlyIn(std::initializer_list<Amounts> rewards);
