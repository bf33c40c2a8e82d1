#pragma once
#include <string>
#include <string_view>

// Raw DEFLATE streams: no header, no checksum.
std::string Deflate(std::string_view bytes);

// Throws std::runtime_error when the bytes are no whole DEFLATE stream, or unpack to more than LargestWebMessage.
std::string Inflate(std::string_view bytes);

// The same with gzip's header and checksum.
std::string Gzip(std::string_view bytes);

// What web servers call gzip or deflate: gzip's format, zlib's, or a raw stream. Throws like Inflate.
std::string Unpack(std::string_view bytes);
