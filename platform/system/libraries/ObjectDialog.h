#pragma once

#include "platform/dialogs/DialogObjectBase.h"
#include "platform/libraries/Libraries.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "platform/system/libraries/LibraryDialogs.h"
#include "platform/windows/Controls.h"
#include "platform/windows/dialogs/Dialogs.h"

#include <vector>

// A dialog that asks for a name. The libraries stand in a drop-down; the objects of a kind that the chosen
// one has are listed below the name, which is typed or chosen among them.
class ObjectDialog : public DialogObjectBase {
protected:
    struct StoredName {
        std::string name, library;
    };

    ObjectDialog(Environment&, EntryKind);

    bool Run(int templateId, Window owner, StoredName place); // false: the developer left it

    virtual void OnStart() = 0;
    virtual void ShowName(std::string const&) = 0; // in a new list
    virtual void OnNameTyped(std::string const& name) { OnNameChanged(name); }
    virtual void OnNameChanged(std::string const&) = 0;
    virtual void OnButton(int id) = 0;

    StoredName LastChoice() const; // that the developer chose for this kind
    void Remember(StoredName const&) const;
    int Selected() const; // in the list; below 0: none
    ComboBox LibraryBox() const { return ComboBox(GetDlgItem(window, LibraryDialog::library)); }
    void ShowLibrary(int index);
    std::vector<std::string> ObjectsIn(std::string const& library) const; // of the kind
    enum class Match { whole, begin };
    void SelectFound(std::string const& name, Match) const; // leaves what is typed alone
    virtual std::string LibraryPath() const; // the chosen one
    virtual std::string WhyEmpty() const; // when nothing is listed
    // In the drop-down the file comes first, since folders are often the same.
    static std::string LabelOf(std::string const& path);
    static std::string PathOf(std::string const& label); // which somebody may have changed; a path stays one
    std::optional<EntryInfo> InfoOf(std::string const& name) const; // in this library

    Environment& environment;
    EntryKindRow const& kind;
    std::vector<std::string> libraries; // their paths
    Ref<Library> library; // the chosen one; none when it cannot be read
    ComboBox nameBox;
    bool isNameTyped = false; // else it was chosen in the list

private:
    std::intptr_t DialogProc(unsigned message, WPARAM, LPARAM) override;
    bool OnInit() override;
    bool OnCommand(int control, int notification) override;
    void ListObjects(std::string const& name);
    void Draw(struct DrawItemStruct const&) const;

    StoredName wanted;
    int nameWidth = 0; // of its column
};
