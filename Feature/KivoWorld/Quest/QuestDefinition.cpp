/*
 * Builds a definition's journal key and line ids from its quest key alone, so all instances of one
 * quest share them.
 */
#include "Quest/QuestDefinition.h"

#include "Quest/QuestConstants.h"

std::string QuestDefinition::JournalKey() const { return QuestJournalKeys::State.For(QuestKey); }

std::string QuestDefinition::DescriptionLineId() const { return QuestKey + QuestConstants::QuestDescriptionLineIdSuffix; }

std::string QuestDefinition::AcceptedToastLineId() const { return QuestKey + QuestConstants::QuestAcceptedToastLineIdSuffix; }
