$KVExportHeader$w_plain.srw
forward
global type w_plain from window
end type
type cb_1 from commandbutton within w_plain
end type
type sle_1 from singlelineedit within w_plain
end type
end forward
global type w_plain from window
integer Width = 2248
integer Height = 1592
string Title = "Untitled"
string MenuName = "m_a"
cb_1 cb_1
sle_1 sle_1
end type
global w_plain w_plain
on w_plain.create
if this.MenuName = "m_a" then this.MenuID = create m_a
this.cb_1=create cb_1
this.sle_1=create sle_1
this.Control[]={this.cb_1,&
this.sle_1}
end on
on w_plain.destroy
if IsValid(MenuID) then destroy(MenuID)
destroy(this.cb_1)
destroy(this.sle_1)
end on
type sle_1 from singlelineedit within w_plain
integer X = 40
integer Y = 40
integer Width = 300
integer Height = 92
integer TabOrder = 10
string Text = "none"
end type
type cb_1 from commandbutton within w_plain
integer X = 40
integer Y = 160
integer Width = 300
integer Height = 92
integer TabOrder = 20
string Text = "none"
end type
