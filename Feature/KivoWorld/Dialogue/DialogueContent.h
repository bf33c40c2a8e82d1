#pragma once
#include "Dialogue/DialogueMetadata.h"
#include "Tasks/Task.h"

enum class DialogueContentKind { Line, Options, Wait, End };

// One piece of a conversation, as a surface shows it.
struct DialogueContent {
    DialogueContentKind Kind = DialogueContentKind::End;
    DialogueLine Line;
    std::vector<DialogueOption> Options;
    NodeMetadata Node;                 // where it comes from
    bool IsFollowedByOptions = false;  // only for lines
    std::optional<Task<>> WaitTask;    // only for waits

    bool IsLine() const { return Kind == DialogueContentKind::Line; }
    bool IsOptions() const { return Kind == DialogueContentKind::Options; }
    bool IsWait() const { return Kind == DialogueContentKind::Wait; }
    bool IsEnd() const { return Kind == DialogueContentKind::End; }
    std::string ToString() const;

    static DialogueContent ForLine(DialogueLine line, NodeMetadata node, bool isFollowedByOptions);
    static DialogueContent ForOptions(std::vector<DialogueOption> options, NodeMetadata node);
    static DialogueContent ForWait(Task<> waitTask, NodeMetadata node);
    static DialogueContent ForEnd(NodeMetadata node);
};

struct DialogueContentDiagnostics {
    // For surfaces that can only show lines.
    static void LogUnsupported(const DialogueContent& content, const std::string& surfaceName);
};
