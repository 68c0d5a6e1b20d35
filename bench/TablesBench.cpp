// Loading the master tables, against only reading and parsing their files.
#include "src/content/FigureTables.h"
#include "src/content/ItemTables.h"
#include "src/content/TextTables.h"
#include "tests/app/Master.h"

#include <benchmark/benchmark.h>

namespace tovrik {
namespace {

// Builds big master tables as JSON rows, then times MDataMgr's whole StartupLoad and, for
// comparison, a bare read and parse of each file that Master names. Rows makes the text of a table
// from a function that fills row i. Both benchmarks call FullTables before their loop, so the
// tables are made once and untimed.
template <class Row, class Fill>
std::string Rows(int count, Fill fill) {
  std::string rows;
  for (int i = 0; i < count; ++i) {
    Row row;
    fill(row, i);
    rows += (i == 0 ? "" : ",") + engine::ToJson(row, engine::JsonStyle::Compact);
  }
  return rows;
}

void Text(MTextModel& row, int i) {
  row.text_id = i;
  row.jp_text = "ポーズの名前 " + std::to_string(i);
  row.en_text = row.fr_text = row.de_text = row.es_text = "The name of a pose, number " + std::to_string(i);
}
void Parts(MZRPartsModel& row, int i) {
  // Five rows share a package: rows 5 to 9 belong to package 1, and 10,000 rows fill packages 0 to
  // 1,999.
  row.zr_package_id = i / 5;
  row.exclusion_pose_ids = "1,2,3";
}

const Master& FullTables() {
  static const Master master{
      {"m_text", Rows<MTextModel>(20'000, Text)},
      {"m_zr_package", Rows<MZRPackageModel>(2'000, [](auto& row, int i) { row.id = i; })},
      {"m_zr_pose", Rows<MZRPoseModel>(10'000, [](auto& row, int i) { row.zr_package_id = i / 5; })},
      {"m_zr_parts", Rows<MZRPartsModel>(10'000, Parts)},
      {"m_stamp", Rows<MStampModel>(2'000, [](auto& row, int i) { row.stamp_id = i; })}};
  return master;
}

void ParseFiles(benchmark::State& state) {
  FullTables();
  for (auto _ : state)
    for (const std::string& name : Master::Names())
      benchmark::DoNotOptimize(engine::ParseJson(*platform::Storage::ReadFile(Master::PathOf(name))));
}
BENCHMARK(ParseFiles)->Unit(benchmark::kMillisecond);

void StartupLoad(benchmark::State& state) {
  FullTables();
  for (auto _ : state) MDataMgr::Instance().StartupLoad();
}
BENCHMARK(StartupLoad)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tovrik
