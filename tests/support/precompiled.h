// What most tests include, compiled once for all of them.
#pragma once

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <thread>

#include "game/precompiled.h"
