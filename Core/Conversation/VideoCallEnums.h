/*
 * Declares the choices a call can be set up with and the functions that give their wire texts.
 */
#pragma once
#include <string>

enum class VideoCallAudioFormat { Base64Mp3, Base64PCM1624KHz, Base64PCM1616KHz, Base64Opus };
enum class TurnDecisionMode { Client, Backend };
enum class ProgressionMechanic { ProgressBar, XpGoal };

std::string WireName(VideoCallAudioFormat format);
std::string WireName(TurnDecisionMode mode);
std::string WireName(ProgressionMechanic mechanic);
