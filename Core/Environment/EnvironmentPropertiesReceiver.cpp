/*
 * Splits the text of a "SetCommandLineArgs" message into words, which replace those kept before;
 * other messages are ignored.
 */
#include "Environment/EnvironmentPropertiesReceiver.h"

#include "Environment/CommandLine.h"
#include "Logging/Log.h"

void EnvironmentPropertiesReceiver::OnSceneMessage(std::string_view method, const std::string& text) {
    if (method != "SetCommandLineArgs") return;
    Log::ApplicationController().Info("Received environment properties arguments: " + text);
    _arguments = CommandLineArgument::Split(text);
}
