/*
 * Makes a P-256 key and a certificate for localhost signed with that same key, and writes both to
 * one PEM file in the temporary directory. The process id in its name keeps test processes that
 * run side by side apart.
 */
#include "Backend/Web/TestCertificate.h"

#include <cstdio>
#include <memory>

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <unistd.h>

TestCertificate::TestCertificate()
    : _file(std::filesystem::temp_directory_path() / ("certificate-" + std::to_string(getpid()) + ".pem")) {
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
    const std::unique_ptr<X509, decltype(&X509_free)> certificate(X509_new(), X509_free);
    X509_set_version(certificate.get(), X509_VERSION_3);
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -3600);
    // Seconds from now: together with the line above, valid from an hour ago until an hour ahead.
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 3600);
    X509_set_pubkey(certificate.get(), key.get());
    X509_NAME* name = X509_get_subject_name(certificate.get());
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("localhost"), -1, -1, 0);
    // Issuer and subject are the same, so the certificate can serve as its own root of trust.
    X509_set_issuer_name(certificate.get(), name);
    const std::unique_ptr<X509_EXTENSION, decltype(&X509_EXTENSION_free)> names(
        X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "DNS:localhost"), X509_EXTENSION_free);
    X509_add_ext(certificate.get(), names.get(), -1);
    // Signed last, because the signature covers everything set above.
    X509_sign(certificate.get(), key.get(), EVP_sha256());

    const std::unique_ptr<FILE, decltype(&std::fclose)> file(std::fopen(_file.c_str(), "w"), std::fclose);
    PEM_write_X509(file.get(), certificate.get());
    // Without a cipher the key is written unencrypted, so that loading it needs no password.
    PEM_write_PrivateKey(file.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr);
}

TestCertificate::~TestCertificate() { std::filesystem::remove(_file); }
