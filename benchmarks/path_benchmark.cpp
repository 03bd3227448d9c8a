// The generic path search against a plain A* over arrays, on one grid of 281 x 209 cells with rocks and
// walls.
#include <benchmark/benchmark.h>

#include <cmath>
#include <limits>
#include <queue>
#include <random>
#include <utility>
#include <vector>

#include "util/pathfinding/simple_astar.h"

namespace {

// Cell comes first, because Grid holds a vector of cells, and it needs Grid's name for a pointer
// that it ignores.
struct Grid;

struct Cell {
  bool isOpen = true;
  bool IsWalkable(const Grid*) const { return isOpen; }
};

// The cells lie in one vector row by row, so a cell's number is y * Width + x. The place in column
// 3 of row 2 is number 565, and 565 % 281 and 565 / 281 give 3 and 2 back.
struct Grid {
  static constexpr int Width = 281;
  static constexpr int Height = 209;
  static constexpr int Start = 0;
  static constexpr int End = Width * Height - 1;

  /// A tenth of the cells are rocks; walls with a gap at alternating ends make the search see nearly all.
  Grid() {
    // The seed is fixed, so both searches get the same rocks in every run and their times and
    // lengths can be compared.
    std::mt19937 random(7);
    for (int i = 0; i <= End; ++i) {
      const int x = i % Width;
      const int y = i / Width;
      // Walls stand in columns 20, 60, 100 and so on up to 260. Those at 20, 100, 180 and 260
      // leave the last 12 rows open, those between them the first 12, so the way has to swing from
      // one side to the other.
      const bool isWall = x % 40 == 20 && (x % 80 == 20 ? y < Height - 12 : y >= 12);
      cells[i].isOpen = !isWall && random() % 10 != 0;
    }
    // A rock may have fallen on either corner, and then there would be no way at all.
    cells[Start].isOpen = cells[End].isOpen = true;
  }

  static Point PlaceOf(int cell) {
    return {static_cast<float>(cell % Width), static_cast<float>(cell / Width), 0};
  }

  template <class Visit>
  static void ForNeighbours(int cell, Visit visit) {
    const int column = cell % Width;
    const int row = cell / Width;
    for (int y = std::max(row - 1, 0); y <= std::min(row + 1, Height - 1); ++y) {
      for (int x = std::max(column - 1, 0); x <= std::min(column + 1, Width - 1); ++x) {
        if (x != column || y != row) {
          visit(y * Width + x, x != column && y != row ? std::sqrt(2.0f) : 1.0f);
        }
      }
    }
  }

  std::vector<Cell> cells = std::vector<Cell>(End + 1);
};

/// The baseline: costs and predecessors in arrays, the standard heap, outdated entries skipped.
class PlainSearch {
 public:
  explicit PlainSearch(const Grid* grid) : _grid(grid) {}

  // The arrays are members and are filled anew for each search, so that after the first one no
  // iteration pays for their memory.
  std::vector<const Cell*> Way() {
    _cost.assign(_grid->cells.size(), std::numeric_limits<double>::max());
    _isClosed.assign(_grid->cells.size(), false);
    _previous.assign(_grid->cells.size(), -1);
    std::priority_queue<Entry, std::vector<Entry>, std::greater<>> open;
    _cost[Grid::Start] = 0;
    open.emplace(0, Grid::Start);
    while (!open.empty() && open.top().second != Grid::End) {
      const int from = open.top().second;
      open.pop();
      // A cell is pushed again whenever a cheaper way to it turns up, and its older entries stay
      // in the heap. The cheapest comes out first and closes the cell; the others end here.
      if (std::exchange(_isClosed[from], true)) {
        continue;
      }
      Grid::ForNeighbours(from, [&](int to, float step) {
        if (_grid->cells[to].isOpen && !_isClosed[to] && _cost[from] + step < _cost[to]) {
          _cost[to] = _cost[from] + step;
          _previous[to] = from;
          open.emplace(_cost[to] + Grid::PlaceOf(to).Distance(Grid::PlaceOf(Grid::End)), to);
        }
      });
    }
    std::vector<const Cell*> way;
    // The start keeps -1 as its predecessor and so ends the walk back. Were the end never reached,
    // it would be alone in the result.
    for (int cell = Grid::End; cell != -1; cell = _previous[cell]) {
      way.push_back(&_grid->cells[cell]);
    }
    return {way.rbegin(), way.rend()};
  }

 private:
  using Entry = std::pair<double, int>;

  const Grid* _grid;
  std::vector<double> _cost;
  std::vector<char> _isClosed;
  std::vector<int> _previous;
};

class GenericSearch : public SimpleAStar<const Cell*, const Grid*> {
 public:
  explicit GenericSearch(const Grid* grid) : SimpleAStar(grid) { GeneratePathNode(); }

  std::vector<const Cell*> Way() {
    return Search(Grid::PlaceOf(Grid::Start), Grid::PlaceOf(Grid::End), _graph);
  }

 protected:
  void GeneratePathNode() override {
    for (int cell = 0; cell <= Grid::End; ++cell) {
      _nodes.emplace_back(Grid::PlaceOf(cell), &_graph->cells[cell]);
    }
    // Links wait until all nodes exist: cell 0 already points to nodes 1, 281 and 282, and a
    // container that still grows may move its elements. Closed cells are linked too, so only
    // IsWalkable tells them apart.
    for (int cell = 0; cell <= Grid::End; ++cell) {
      Grid::ForNeighbours(cell, [&](int other, float) { _nodes[cell].Neighbours.push_back(&_nodes[other]); });
    }
  }
};

template <class Search>
void CornerToCorner(benchmark::State& state) {
  // The grid and the search are made before the timed loop, so the nodes and links of
  // GenericSearch are not in its time.
  const Grid grid;
  Search search(&grid);
  std::vector<const Cell*> way;
  for (auto _ : state) {
    way = search.Way();
    benchmark::DoNotOptimize(way.data());
  }
  const auto placeOf = [&grid](const Cell* cell) {
    // Both searches return pointers into this grid's own vector, which is why a subtraction gives
    // the cell's number.
    return Grid::PlaceOf(static_cast<int>(cell - grid.cells.data()));
  };
  double length = 0;
  for (size_t i = 1; i < way.size(); ++i) {
    length += placeOf(way[i - 1]).Distance(placeOf(way[i]));
  }
  // Shown beside the time, so that a search that got faster by finding a longer way is noticed.
  state.counters["length"] = length;
}
BENCHMARK(CornerToCorner<PlainSearch>)->Unit(benchmark::kMillisecond);
BENCHMARK(CornerToCorner<GenericSearch>)->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
