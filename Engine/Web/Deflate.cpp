/*
 * Packs and unpacks whole byte strings in memory with zlib. The four public functions differ only
 * in the format number they hand to Compress or Decompress, and each call sets up and ends its own
 * stream, so no state is shared. Unpack first looks at the leading bytes to choose between a
 * format with a header and a raw stream.
 */
#include "Web/Deflate.h"

#include "Web/WebLimits.h"

#include <cstdint>
#include <stdexcept>

#include <zlib.h>

namespace {

// The sign and the added number tell zlib the format: negative is raw, +16 writes gzip, +32
// detects gzip or zlib when unpacking.
constexpr int Raw = -MAX_WBITS;
constexpr int WithGzipHeader = MAX_WBITS + 16;
constexpr int WithAnyHeader = MAX_WBITS + 32;

std::string Compress(std::string_view bytes, int format) {
    z_stream stream{};
    if (deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, format, MAX_MEM_LEVEL, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::runtime_error("no memory to compress");
    std::string out(deflateBound(&stream, bytes.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = uInt(bytes.size());
    stream.next_out = reinterpret_cast<Bytef*>(out.data());
    stream.avail_out = uInt(out.size());
    deflate(&stream, Z_FINISH);  // one go: the bound leaves room for all of it
    out.resize(stream.total_out);
    deflateEnd(&stream);
    return out;
}

// Unpacks chunk by chunk, as the final size isn't known beforehand. The total is checked before a
// chunk is appended, so out never grows past LargestWebMessage. Input that ends early makes
// inflate return something other than Z_OK, which ends the loop and then throws.
std::string Decompress(std::string_view bytes, int format) {
    z_stream stream{};
    if (inflateInit2(&stream, format) != Z_OK) throw std::runtime_error("no memory to decompress");
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = uInt(bytes.size());
    std::string out;
    int result = Z_OK;
    bool isTooLarge = false;
    while (result == Z_OK && !isTooLarge) {
        char chunk[16384];
        stream.next_out = reinterpret_cast<Bytef*>(chunk);
        stream.avail_out = sizeof chunk;
        result = inflate(&stream, Z_NO_FLUSH);
        isTooLarge = stream.total_out > LargestWebMessage;
        if (!isTooLarge) out.append(chunk, sizeof chunk - stream.avail_out);
    }
    inflateEnd(&stream);
    if (isTooLarge) throw std::runtime_error("the data is too large once it is unpacked");
    if (result != Z_STREAM_END) throw std::runtime_error("the compressed data is damaged or cut off");
    return out;
}

// Both kinds of header begin with numbers that no raw stream of a server begins with.
bool HasHeader(std::string_view bytes) {
    if (bytes.size() < 2) return false;
    const int first = std::uint8_t(bytes[0]), second = std::uint8_t(bytes[1]);
    // A zlib header read as one big-endian number is a multiple of 31: 0x78 0x9c has the low digit
    // 8 (Z_DEFLATED) and gives 30876 = 31 * 996.
    return (first == 0x1f && second == 0x8b) || ((first & 0x0f) == Z_DEFLATED && (first * 256 + second) % 31 == 0);
}

}  // namespace

std::string Deflate(std::string_view bytes) { return Compress(bytes, Raw); }
std::string Gzip(std::string_view bytes) { return Compress(bytes, WithGzipHeader); }

std::string Inflate(std::string_view bytes) { return Decompress(bytes, Raw); }
std::string Unpack(std::string_view bytes) { return Decompress(bytes, HasHeader(bytes) ? WithAnyHeader : Raw); }
