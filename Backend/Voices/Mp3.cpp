/*
 * Encodes 16-bit samples as MP3 with libsndfile, which writes through callbacks into a string
 * instead of a file. The callbacks share one File, handed over as the user pointer: seeks and
 * writes move its Place, and writes make the string grow.
 */
#include "Voices/Mp3.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

#include <sndfile.h>

std::string EncodeMp3(std::span<const std::int16_t> samples, int sampleRate) {
    std::string bytes;
    SF_VIRTUAL_IO memory{};
    struct File {
        std::string& Bytes;
        sf_count_t Place = 0;
    } file{bytes};
    memory.get_filelen = [](void* user) { return sf_count_t(static_cast<File*>(user)->Bytes.size()); };
    memory.seek = [](sf_count_t offset, int from, void* user) {
        auto& at = *static_cast<File*>(user);
        return at.Place = offset + (from == SEEK_SET ? 0 : from == SEEK_CUR ? at.Place : sf_count_t(at.Bytes.size()));
    };
    memory.tell = [](void* user) { return static_cast<File*>(user)->Place; };
    memory.read = [](void*, sf_count_t, void*) { return sf_count_t(0); };
    memory.write = [](const void* data, sf_count_t count, void* user) {
        auto& at = *static_cast<File*>(user);
        // A write after a seek back replaces bytes and keeps those behind them: 4 bytes at place 0
        // of 100 leave 100.
        at.Bytes.resize(std::max(at.Bytes.size(), std::size_t(at.Place + count)));
        std::memcpy(at.Bytes.data() + at.Place, data, std::size_t(count));
        at.Place += count;
        return count;
    };
    SF_INFO info{};
    info.samplerate = sampleRate;
    info.channels = 1;
    info.format = SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III;
    SNDFILE* out = sf_open_virtual(&memory, SFM_WRITE, &info, &file);
    if (!out) throw std::runtime_error(std::string("can't write speech: ") + sf_strerror(nullptr));
    // The scale runs from 0, the least compression, to 1, the most.
    double smallness = 0.5;
    sf_command(out, SFC_SET_COMPRESSION_LEVEL, &smallness, sizeof smallness);
    sf_write_short(out, samples.data(), sf_count_t(samples.size()));
    // Closing writes out what the encoder still holds, so the bytes are complete only after it.
    sf_close(out);
    return bytes;
}
