#pragma once

// The words by which scripts describe a show.
struct TvTags {
    static constexpr const char* TvImageHeader = "tv_image";      // the key of its stills
    static constexpr const char* TvChannelHeader = "tv_channel";  // on any node of its project
    static constexpr const char* ChannelNameLineIdPrefix = "channel_name_";
    static constexpr const char* TvFallbackLineId = "tv_fallback";  // for when nothing is on
};
