#pragma once
#include <string>

// Certificates of the authorities that encrypted connections trust: a PEM file, or the system's when it is empty.
struct WebTrust {
    std::string CertificateFile;
};
