/*
 * Fills an engine with its services and then tells it which component types there are. Services
 * are added from the bottom up, as later constructors take references that earlier calls returned.
 * Loop, Assets, QualityLevels, Scenes and ComponentTypes are fetched and not added here, so the
 * engine must hold them before the call.
 */
#include "Facilities/Facilities.h"

#include "Animation/Animator.h"
#include "Animation/ClipPlayer.h"
#include "Assets/AssetLoader.h"
#include "Audio/AudioDevice.h"
#include "Audio/AudioSource.h"
#include "Audio/Microphone.h"
#include "Cameras/CameraComponents.h"
#include "Cameras/VirtualCameras.h"
#include "Canvas/CanvasComponents.h"
#include "Canvas/Canvases.h"
#include "Canvas/EventSystem.h"
#include "DebugPanel/DebugPanel.h"
#include "DebugPanel/DebugPanelView.h"
#include "Display/Display.h"
#include "Display/DisplayComponents.h"
#include "Elements/DocumentComponents.h"
#include "Elements/Documents.h"
#include "Input/Clipboard.h"
#include "Input/Input.h"
#include "Loop/ThreadPool.h"
#include "Navigation/NavMeshes.h"
#include "Navigation/NavigationComponents.h"
#include "Physics/Physics.h"
#include "Physics/PhysicsComponents.h"
#include "Runtime/Engine.h"
#include "Scene/ComponentTypes.h"
#include "Storage/Preferences.h"
#include "Text/TextEngine.h"
#include "Timeline/TimelineComponents.h"
#include "Web/WebClient.h"
#include "Web/WebSockets.h"
#include "Widgets/VectaPlayer.h"

void AddFacilities(Engine& engine, std::unique_ptr<Surface> surface, const FacilitySettings& settings) {
    auto& loop = engine.Get<Loop>();
    // Comes early because Preferences and AssetLoader are given the folders.
    const auto& folders = engine.Add<Folders>(settings.UserFolders);
    engine.Add<Preferences>(folders);
    auto& pool = engine.Add<ThreadPool>(loop);
    auto& web = engine.Add<WebClient>(loop, settings.Trust);
    engine.Add<WebSockets>(loop, settings.Trust);
    engine.Add<AssetLoader>(engine.Get<Assets>(), pool, web, folders);

    // The surface is moved into the display, so the parameter is empty from here on.
    auto& display = engine.Add<Display>(std::move(surface), loop);
    display.Follow(engine.Get<QualityLevels>());
    auto& input = engine.Add<Input>(loop);
    auto& events = engine.Add<EventSystem>(loop, input);
    // Canvases and Documents share this text engine, the display and the events, so those three
    // are made before them.
    auto& text = engine.Add<TextEngine>(engine.Get<Assets>().PathOf("Fonts"));
    engine.Add<Canvases>(loop, engine.Get<Scenes>(), display, text, events);
    engine.Add<Documents>(loop, engine.Get<Assets>(), display, text, events, input);
    engine.Add<VectaPlayer>(loop);
    // A silent engine gets both sound services too, so asking for them works either way.
    engine.Add<AudioDevice>(settings.IsSilent);
    engine.Add<Microphone>(settings.IsSilent);
    engine.Add<VirtualCameras>(loop.Time());
    engine.Add<Physics>(loop);
    engine.Add<NavMeshes>(loop);
    engine.Add<Clipboard>();
    // The inner Add runs first, as its result is an argument of the outer one: the panel exists
    // before its view.
    engine.Add<DebugPanelView>(engine.Add<DebugPanel>(), display, events, loop);

    auto& types = engine.Get<ComponentTypes>();
    types.Add<Animator>();
    types.Add<ClipPlayer>();
    AddTimelineComponents(types);
    AddDisplayComponents(types);
    AddCameraComponents(types);
    AddPhysicsComponents(types);
    AddNavigationComponents(types);
    AddCanvasComponents(types);
    AddDocumentComponents(types);
    types.Add<AudioSource>();
}
