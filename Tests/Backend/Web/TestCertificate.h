#pragma once
#include <filesystem>

// A certificate for localhost that vouches for itself, and its key, in one PEM file that goes with this object.
class TestCertificate {
public:
    TestCertificate();
    ~TestCertificate();
    const std::filesystem::path& File() const { return _file; }

private:
    std::filesystem::path _file;
};
