#pragma once

#include "platform/system/libraries/ObjectDialog.h"

// Under which name, in which library and with which comment to save an object.
class SaveDialog final : public ObjectDialog {
public:
    SaveDialog(Environment&, SavedKind, StoredName own, SaveAs const&); // where it is stored now, if it is
    bool Run(Window owner); // false: the developer left it

private:
    void OnStart() override;
    void ShowName(std::string const&) override;
    void OnNameChanged(std::string const&) override;
    void OnButton(int id) override;
    std::string LibraryPath() const override;
    std::string TypedLibrary() const;
    std::string OfferedLibrary() const;
    std::string WhyEmpty() const override;
    bool IsNewLibrary() const;
    bool MakeLibrary(std::string const& path);
    bool IsOwnPlace(SaveChoice const&) const; // where it is stored already
    bool MayReplace(SaveChoice&) const;

    SavedKind const saved;
    StoredName const own;
    SaveAs const& save;
    bool isSaved = false;
};
