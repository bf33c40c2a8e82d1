#pragma once

// What the view shows: the overview that the learner pans, a close-up, or the level-up.
enum class CameraState { Default, FocusedOnObject, InWorldLevelUp };
