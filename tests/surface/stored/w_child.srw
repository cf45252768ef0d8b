$KVExportHeader$w_child.srw
forward
global type w_child from w_plain
end type
type cbx_1 from checkbox within w_child
end type
end forward
global type w_child from w_plain
string MenuName = "m_b"
cbx_1 cbx_1
end type
global w_child w_child
on w_child.create
int iCurrent
call super::create
if IsValid(this.MenuID) then destroy(this.MenuID)
if this.MenuName = "m_b" then this.MenuID = create m_b
this.cbx_1=create cbx_1
iCurrent=UpperBound(this.Control)
this.Control[iCurrent+1]=this.cbx_1
end on
on w_child.destroy
call super::destroy
if IsValid(MenuID) then destroy(MenuID)
destroy(this.cbx_1)
end on
type sle_1 from w_plain`sle_1 within w_child
integer X = 80
end type
type cb_1 from w_plain`cb_1 within w_child
boolean Default = true
end type
type cbx_1 from checkbox within w_child
integer X = 40
integer Y = 280
integer Width = 300
integer Height = 64
integer TabOrder = 30
boolean BringToTop = true
string Text = "none"
end type
