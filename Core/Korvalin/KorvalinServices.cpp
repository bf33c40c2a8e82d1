#include "Korvalin/KorvalinServices.h"

#include "Identity/IdentityCredentialsStore.h"
#include "Identity/IdentityMetadataProvider.h"
#include "Identity/KorvalinIdentityService.h"
#include "Injection/Scope.h"
#include "NativeDebug/NativeDebugService.h"
#include "ServiceMap/ServiceMappingProvider.h"
#include "ServiceMap/ServiceMappingRepo.h"
#include "Speech/LearnerSpeechService.h"
#include "Speech/NativeTextToSpeechService.h"
#include "Storage/Preferences.h"
#include "Web/WebClient.h"

void AddKorvalinServices(Scope& scope) {
    scope.Register<IdentityCredentialsStore>().As<IUserCredentialsStore>().Eager();
    scope.Register<IdentityMetadataProvider>().As<IServiceMetadataProvider>();
    scope.Register<ServiceMappingRepo>().As<IServiceMappingRepo>();
    scope.Register<ServiceMappingProvider>().As<IServiceMappingProvider>().EntryPoint();
    scope.Register<KorvalinServiceClient>().Eager();
    scope.Register<KorvalinIdentityService>().As<IKorvalinIdentityService, IEmbeddedIdentityService>().EntryPoint();
    scope.Register<NativeTextToSpeechService>().As<INativeTextToSpeechService>().EntryPoint();
    scope.Register<LearnerSpeechService>().As<ILearnerSpeechService>().EntryPoint();
}
