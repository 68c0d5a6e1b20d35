/*
 * Makes what a TLS server needs to run under its own authority: a certificate that signs itself,
 * and a server certificate signed by it, with its key. MakeCertificates builds both in memory and
 * then writes three files, the server's certificate last, because its presence tells later starts
 * that the set is complete. The authority's private key is never written, so nothing more can be
 * signed with it once the function returns.
 */
#include "server/Certificates.h"

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <memory>
#include <stdexcept>

#include "server/Codec.h"

namespace server {

namespace {

using Key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;
using Certificate = std::unique_ptr<X509, decltype(&X509_free)>;

constexpr long TEN_YEARS = 10L * 365 * 86400;

// The context names both certificates, because values such as "hash" and "keyid" are worked out
// from their keys. The certificate takes a copy of the extension, so this one is freed here.
void AddExtension(X509* certificate, X509* issuer, int kind, const std::string& value) {
  X509V3_CTX context;
  X509V3_set_ctx(&context, issuer, certificate, nullptr, nullptr, 0);
  const std::unique_ptr<X509_EXTENSION, decltype(&X509_EXTENSION_free)> extension(
      X509V3_EXT_conf_nid(nullptr, &context, kind, value.c_str()), &X509_EXTENSION_free);
  if (!extension || !X509_add_ext(certificate, extension.get(), -1))
    throw std::runtime_error("can't make a certificate for " + value);
}

// A certificate without an issuer vouches for itself and for others.
Certificate MakeCertificate(const char* name, EVP_PKEY* key, X509* issuer, EVP_PKEY* issuer_key,
                            const std::string& hosts) {
  Certificate certificate(X509_new(), &X509_free);
  X509* made = certificate.get();
  // Versions count from 0, so this is X.509 version 3, the first that has extensions.
  X509_set_version(made, 2);
  const std::string number = RandomBytes(8);
  uint64_t serial = 0;
  for (const unsigned char byte : number) serial = serial << 8 | byte;
  // The shift leaves 63 random bits, so that the number is positive and fits in eight bytes.
  ASN1_INTEGER_set_uint64(X509_get_serialNumber(made), serial >> 1);
  // Valid since 1970, so that a clock that is set back later, or a client's that is behind,
  // doesn't make it invalid.
  ASN1_TIME_set(X509_getm_notBefore(made), 0);  // the clock may run ahead now
  X509_gmtime_adj(X509_getm_notAfter(made), TEN_YEARS);
  X509_set_pubkey(made, key);
  X509_NAME_add_entry_by_txt(X509_get_subject_name(made), "CN", MBSTRING_UTF8,
                             reinterpret_cast<const unsigned char*>(name), -1, -1, 0);
  X509_set_issuer_name(made, X509_get_subject_name(issuer ? issuer : made));
  X509* const vouching = issuer ? issuer : made;
  AddExtension(made, vouching, NID_basic_constraints, issuer ? "critical,CA:FALSE" : "critical,CA:TRUE");
  // The public key has to be set before this, as its hash is taken. The next extension comes after
  // it, because an authority that signs itself finds its own key identifier there.
  AddExtension(made, vouching, NID_subject_key_identifier, "hash");
  AddExtension(made, vouching, NID_authority_key_identifier, "keyid");
  if (issuer) {
    AddExtension(made, vouching, NID_ext_key_usage, "serverAuth");
    AddExtension(made, vouching, NID_subject_alt_name, hosts);
  } else {
    AddExtension(made, vouching, NID_key_usage, "critical,keyCertSign,cRLSign");
  }
  // Signed last: the signature covers all the fields and extensions above.
  if (!X509_sign(made, issuer ? issuer_key : key, EVP_sha256())) throw std::runtime_error("can't sign");
  return certificate;
}

// Writes for the owner alone: one of the files is a private key. Beside its place first: what is there is
// taken as whole at each later start.
template <class Write>
void WriteFile(const std::string& path, const Write& write) {
  const std::string beside = path + ".new";
  // The file gets its permissions while it is still empty; opening it again with "w" keeps them,
  // so the key is at no time readable for others.
  std::ofstream(beside).close();
  std::filesystem::permissions(beside,
                               std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
  std::unique_ptr<FILE, decltype(&std::fclose)> file(std::fopen(beside.c_str(), "w"), &std::fclose);
  // Closing can fail too, when buffered bytes are written out, so its result counts. The release
  // keeps the pointer from closing the file a second time.
  if (!file || !write(file.get()) || std::fclose(file.release()) != 0)
    throw std::runtime_error("can't write " + path);
  std::filesystem::rename(beside, path);
}

}  // namespace

Certificates MakeCertificates(const std::string& folder, const std::string& host) {
  const Certificates files = {folder + "/authority.pem", folder + "/server.pem", folder + "/server.key"};
  // With this file there, the host isn't looked at: another host gets a certificate only after the
  // file is removed.
  if (std::filesystem::exists(files.server_file)) return files;
  std::filesystem::create_directories(folder);

  const Key authority_key(EVP_EC_gen("P-256"), &EVP_PKEY_free);
  const Key key(EVP_EC_gen("P-256"), &EVP_PKEY_free);
  const Certificate authority =
      MakeCertificate("Tovrik test authority", authority_key.get(), nullptr, nullptr, "");
  const bool is_number = host.find_first_not_of("0123456789.") == std::string::npos;
  const std::string hosts = "DNS:localhost,IP:127.0.0.1," + std::string(is_number ? "IP:" : "DNS:") + host;
  const Certificate server =
      MakeCertificate("Tovrik", key.get(), authority.get(), authority_key.get(), hosts);

  WriteFile(files.authority_file, [&](FILE* file) { return PEM_write_X509(file, authority.get()); });
  WriteFile(files.key_file, [&](FILE* file) {
    return PEM_write_PrivateKey(file, key.get(), nullptr, nullptr, 0, nullptr, nullptr);
  });
  // If an earlier step fails, this file is missing and the next start makes the whole set anew, so
  // that no key is left beside a certificate it doesn't belong to.
  WriteFile(files.server_file, [&](FILE* file) { return PEM_write_X509(file, server.get()); });
  return files;
}

}  // namespace server
