$KVExportHeader$w_frame.srw
forward
global type w_frame from window
end type
type mdi_1 from MDIClient within w_frame
end type
end forward
global type w_frame from window
integer Width = 2248
integer Height = 1592
string Title = "Untitled"
string MenuName = "m_a"
WindowType WindowType = mdiframe!
mdi_1 mdi_1
end type
global w_frame w_frame
on w_frame.create
if this.MenuName = "m_a" then this.MenuID = create m_a
this.mdi_1=create mdi_1
this.Control[]={this.mdi_1}
end on
on w_frame.destroy
if IsValid(MenuID) then destroy(MenuID)
destroy(this.mdi_1)
end on
type mdi_1 from MDIClient within w_frame
long BackColor=255
end type
