/*
 * Streams over a file and over bytes in memory. Open gives out a FileStream only when both its
 * length and its contents can be had.
 */
#include "engine/assets/ReadStream.h"

#include <cstring>
#include <filesystem>

namespace engine {

std::unique_ptr<FileStream> FileStream::Open(const std::string& path) {
  auto stream = std::make_unique<FileStream>();
  std::error_code error;
  stream->_length = std::filesystem::file_size(path, error);  // fails for folders, which would open
  stream->_file.open(path, std::ios::binary);
  return error || !stream->_file ? nullptr : std::move(stream);
}

size_t FileStream::Read(void* to, size_t size) {
  _file.read(static_cast<char*>(to), static_cast<std::streamsize>(size));
  return static_cast<size_t>(_file.gcount());
}

void FileStream::Seek(uint64_t position) {
  // A read that met the end leaves the stream failed, and seekg does nothing on a failed stream.
  _file.clear();
  _file.seekg(static_cast<std::streamoff>(position));
}

size_t MemoryStream::Read(void* to, size_t size) {
  // Seek takes any position, so without this the subtraction below could wrap around.
  if (_position >= _bytes.size()) return 0;
  const size_t read = std::min(size, _bytes.size() - static_cast<size_t>(_position));
  std::memcpy(to, _bytes.data() + _position, read);
  _position += read;
  return read;
}

}  // namespace engine
