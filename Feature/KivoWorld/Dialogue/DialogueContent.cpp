/*
 * Builds the pieces of a conversation and logs those that a surface limited to lines can't show.
 * ForLine, ForOptions and ForWait all start from ForEnd, which sets the node, then set their kind
 * and the fields that belong to it.
 */
#include "Dialogue/DialogueContent.h"

#include "Foundation/KivoWorldLog.h"
#include "Records/EnumNames.h"

#include <fmt/format.h>

std::string DialogueContent::ToString() const { return fmt::format("{} {}", EnumName(Kind), Node.NodeName); }

DialogueContent DialogueContent::ForLine(DialogueLine line, NodeMetadata node, bool isFollowedByOptions) {
    DialogueContent content = ForEnd(std::move(node));
    content.Kind = DialogueContentKind::Line;
    content.Line = std::move(line);
    content.IsFollowedByOptions = isFollowedByOptions;
    return content;
}

DialogueContent DialogueContent::ForOptions(std::vector<DialogueOption> options, NodeMetadata node) {
    DialogueContent content = ForEnd(std::move(node));
    content.Kind = DialogueContentKind::Options;
    content.Options = std::move(options);
    return content;
}

DialogueContent DialogueContent::ForWait(Task<> waitTask, NodeMetadata node) {
    DialogueContent content = ForEnd(std::move(node));
    content.Kind = DialogueContentKind::Wait;
    content.WaitTask = std::move(waitTask);
    return content;
}

// Kind is not set here because its default is already End. The other factories overwrite it, so
// changing that default would break this one alone.
DialogueContent DialogueContent::ForEnd(NodeMetadata node) {
    DialogueContent content;
    content.Node = std::move(node);
    return content;
}

void DialogueContentDiagnostics::LogUnsupported(const DialogueContent& content, const std::string& surfaceName) {
    // For surface "TV" and node "news" the message begins "TV node 'news' reached an options
    // block, which the TV screen cannot present". Lines and ends log nothing.
    const auto node = surfaceName + " node '" + content.Node.NodeName + "' reached ";
    if (content.IsOptions())
        KivoWorldLog.Error(node + "an options block, which the " + surfaceName +
                           " screen cannot present; content after it was not presented");
    if (content.IsWait())
        KivoWorldLog.Error(
            node + "a blocking command, which only interactive NPC dialogue can wait on; content after it was not presented");
}
