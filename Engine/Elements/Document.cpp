/*
 * Makes a document's tree when it is first asked for, from the template or else as a bare element,
 * and keeps it.
 */
#include "Elements/Document.h"

#include "Elements/Documents.h"
#include "Runtime/Engine.h"

Documents& Document::All() const { return GetEngine().Get<Documents>(); }

Element& Document::Root() {
    if (!_root) {
        _root = _template ? _template->Make(All().Types()) : std::make_shared<Element>();
        if (_root->Name().empty()) _root->SetName(Object().Name);
        _root->AddClass("document");
        for (const auto& sheet : _sheets) _root->AddSheet(sheet.Share());
    }
    return *_root;
}
