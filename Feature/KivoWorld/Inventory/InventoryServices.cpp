/*
 * Registers what the inventory is made of, so that a scope can build it: one function for the
 * signals that the parts talk through, one for the parts under the interfaces by which others ask
 * for them.
 */
#include "Inventory/Art/ArtifactTextureDecoder.h"
#include "Inventory/Art/RemoteInventorySpriteCatalog.h"
#include "Inventory/Art/RemoteSpriteRegistry.h"
#include "Inventory/Art/SpriteFileCache.h"
#include "Inventory/GetItemPresenter.h"
#include "Inventory/GiveItemPresenter.h"
#include "Inventory/InventoryBank.h"
#include "Inventory/InventoryDialogueFunctions.h"
#include "Inventory/InventoryManager.h"
#include "Journal/IJournalManager.h"
#include "Loop/ThreadPool.h"
#include "Messaging/SignalRows.h"
#include "Npc/INpcItemHandoffManager.h"
#include "Storage/Folders.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "Web/WebClient.h"

void AddInventorySignals(Scope& scope) {
    AddSignals<ItemGrantedSignal, ItemRevokedSignal>(scope);
    // The list is a state that a late listener still needs, while a grant or a revoke is a passing
    // event.
    AddBufferedSignals<InventoryListChangedSignal>(scope);
}

void AddInventoryServices(Scope& scope) {
    scope.Register<InventoryBank>();
    // The manager listens for dialogue's grants and revokes only once it is constructed, so it
    // can't wait until somebody asks for it.
    scope.Register<InventoryManager>().As<IInventoryManager>().Eager();
    scope.Register<RemoteInventorySpriteCatalog>().As<IInventorySpriteCatalog>();
    scope.Register<ArtifactTextureDecoder>().As<ITextureDecoder>();
    scope.Register<SpriteFileCache>().As<ISpriteFileCache>();
    // A single registration answers for both interfaces.
    scope.Register<RemoteSpriteRegistry>().As<IInventorySpriteRegistry, IRemoteSpriteLoader>();
    scope.Register<GiveItemPresenter>().As<IGiveItemPresenter>();
    scope.Register<GetItemPresenter>().As<IGetItemPresenter>();
    scope.Register<InventoryDialogueFunctions>().As<IDialogueFunctionSet>();
}
