// Bytes that can be read from any place: a file, memory, or what another stream makes of them.
#pragma once

#include <cstdint>
#include <fstream>
#include <memory>
#include <string>

namespace engine {

class ReadStream {
 public:
  virtual ~ReadStream() = default;
  // Gives how many bytes were read: fewer than asked at the end or after a failure, then 0.
  virtual size_t Read(void* to, size_t size) = 0;
  virtual void Seek(uint64_t position) = 0;  // from the start; beyond the end nothing is read
  virtual uint64_t Length() const = 0;
};

class FileStream : public ReadStream {
 public:
  // None when the file can't be opened.
  static std::unique_ptr<FileStream> Open(const std::string& path);

  size_t Read(void* to, size_t size) override;
  void Seek(uint64_t position) override;
  uint64_t Length() const override { return _length; }

 private:
  std::ifstream _file;
  uint64_t _length = 0;
};

class MemoryStream : public ReadStream {
 public:
  explicit MemoryStream(std::string bytes) : _bytes(std::move(bytes)) {}

  size_t Read(void* to, size_t size) override;
  void Seek(uint64_t position) override { _position = position; }
  uint64_t Length() const override { return _bytes.size(); }

 private:
  std::string _bytes;
  uint64_t _position = 0;
};

}  // namespace engine
