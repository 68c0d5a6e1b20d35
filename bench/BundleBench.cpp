// Enciphered bundles: how fast they are read, and whether memory stays flat however many are opened.
#include "content/builder/BundleFile.h"
#include "engine/assets/Bundle.h"
#include "src/content/SeekableAesStream.h"

#include <benchmark/benchmark.h>
#include <malloc.h>
#include <openssl/evp.h>

#include <sstream>

namespace {

// Measures deciphering at three levels: the cipher of OpenSSL alone, the stream class that wraps a
// source, and whole bundles opened through such a stream. BareCipher and DecipheringStream both
// work through 16 MiB in an iteration, so their bytes per second compare directly. ThousandBundles
// looks at the heap instead of the clock.
constexpr size_t SIZE = 16 << 20;

void BareCipher(benchmark::State& state) {
  std::string bytes(SIZE, 'x');
  auto* data = reinterpret_cast<unsigned char*>(bytes.data());
  EVP_CIPHER_CTX* context = EVP_CIPHER_CTX_new();
  // Key and first counter block are both read from the start of the buffer, before the loop
  // overwrites it in place.
  EVP_EncryptInit_ex(context, EVP_aes_128_ctr(), nullptr, data, data);
  int written = 0;
  for (auto _ : state) EVP_EncryptUpdate(context, data, &written, data, SIZE);
  EVP_CIPHER_CTX_free(context);
  state.SetBytesProcessed(static_cast<int64_t>(state.iterations()) * SIZE);
}
BENCHMARK(BareCipher);

void DecipheringStream(benchmark::State& state) {
  tovrik::SeekableAesStream stream(std::make_shared<std::stringstream>(std::string(SIZE, 'x')), "key",
                                   "name");
  std::string bytes(SIZE, '\0');
  for (auto _ : state) {
    stream.Seek(0);
    stream.Read(bytes.data(), SIZE);
  }
  state.SetBytesProcessed(static_cast<int64_t>(state.iterations()) * SIZE);
}
BENCHMARK(DecipheringStream);

void OneByteAnywhere(benchmark::State& state) {
  tovrik::SeekableAesStream stream(std::make_shared<std::stringstream>(std::string(SIZE, 'x')), "key",
                                   "name");
  char byte = 0;
  uint64_t position = 0;
  for (auto _ : state) {
    // The step is odd and SIZE is a power of two, so every offset comes up once before one
    // repeats. It begins with 7654321, 15308642, 6185747: far jumps, forwards and back.
    stream.Seek(position = (position + 7'654'321) % SIZE);
    stream.Read(&byte, 1);
  }
}
BENCHMARK(OneByteAnywhere);

// "grown" is what is left in memory after a thousand bundles, in bytes.
void ThousandBundles(benchmark::State& state) {
  const std::string file =
      builder::Encipher(builder::PackBundle({{"a.txt", std::string(1 << 16, 'x')}}), "key", "name");
  const auto open = [&] {
    const auto bundle = engine::Bundle::Open(
        std::make_unique<tovrik::SeekableAesStream>(std::make_shared<std::stringstream>(file), "key", "name"),
        "a");
    benchmark::DoNotOptimize(bundle->Load<engine::TextFile>("a.txt"));
    bundle->Unload();
  };
  // One round before the first reading, so that what is allocated once and then kept doesn't count
  // as growth.
  open();
  const size_t before = mallinfo2().uordblks;
  for (auto _ : state)
    for (int i = 0; i < 1000; ++i) open();
  // Both readings become doubles before the subtraction: as unsigned numbers, a heap that has
  // shrunk would wrap round to a huge value.
  state.counters["grown"] = static_cast<double>(mallinfo2().uordblks) - static_cast<double>(before);
}
BENCHMARK(ThousandBundles)->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace
