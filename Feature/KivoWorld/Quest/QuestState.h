#pragma once

// The numbers lie in the journal; the names travel.
enum class QuestType { None, Topical, Transactional, Association, Choice, Read, Relay, Bulletin };
enum class QuestState { None, Acquired, Accepted, Completed };
enum class QuestResult { None, Full, Partial, Failed };
