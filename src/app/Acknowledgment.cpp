/*
 * Keeps the accepted version in memory and in a small file: the first question reads the file, and
 * accepting writes both.
 */
#include "src/app/Acknowledgment.h"

#include "src/core/VekPath.h"
#include "src/core/util/SavedRecord.h"

namespace tovrik {

namespace {

struct Accepted {
  std::string terms_ver;
  BOOST_DESCRIBE_CLASS(Accepted, (), (terms_ver), (), ())
};

std::string FilePath() {
  return VekPath::GetDataPath("acknowledgment.dat");
}

}  // namespace

bool Acknowledgment::IsAgreed(const std::string& terms_ver) {
  if (!_terms_ver) {
    const auto saved = ReadSavedRecord<Accepted>(FilePath(), "規約の同意を読み込みました");
    // Without a record this becomes an empty string, so the next question doesn't read the file
    // again.
    _terms_ver = saved ? saved->terms_ver : "";
  }
  return terms_ver.empty() || terms_ver == *_terms_ver;
}

void Acknowledgment::Agree(const std::string& terms_ver) {
  _terms_ver = terms_ver;
  SavedText::Write(FilePath(), Util::JsonSerializeObject(Accepted{terms_ver}));
}

}  // namespace tovrik
