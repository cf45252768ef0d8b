$KVExportHeader$w_dialog.srw
forward
global type w_dialog from window
end type
type cb_ok from commandbutton within w_dialog
end type
type cb_cancel from commandbutton within w_dialog
end type
end forward
global type w_dialog from window
integer Width = 1280
integer Height = 560
string Title = "Dialog"
boolean MinBox = false
boolean MaxBox = false
boolean Resizable = false
WindowType WindowType = response!
cb_ok cb_ok
cb_cancel cb_cancel
end type
global w_dialog w_dialog
on w_dialog.create
this.cb_ok=create cb_ok
this.cb_cancel=create cb_cancel
this.Control[]={this.cb_ok,&
this.cb_cancel}
end on
on w_dialog.destroy
destroy(this.cb_ok)
destroy(this.cb_cancel)
end on
type cb_ok from commandbutton within w_dialog
integer X = 416
integer Y = 288
integer Width = 360
integer Height = 104
integer TabOrder = 10
string Text = "OK"
boolean Default = true
end type
event clicked;Close(parent)
end event
type cb_cancel from commandbutton within w_dialog
integer X = 816
integer Y = 288
integer Width = 360
integer Height = 104
integer TabOrder = 20
string Text = "Cancel"
boolean Cancel = true
end type
event clicked;Close(parent)
end event
