$KVExportHeader$w_login.srw
forward
global type w_login from w_dialog
end type
type st_user from statictext within w_login
end type
type sle_user from singlelineedit within w_login
end type
type st_password from statictext within w_login
end type
type sle_password from singlelineedit within w_login
end type
type cbx_remember from checkbox within w_login
end type
end forward
global type w_login from w_dialog
integer Height = 720
string Title = "Log in"
st_user st_user
sle_user sle_user
st_password st_password
sle_password sle_password
cbx_remember cbx_remember
end type
global w_login w_login
on w_login.create
int iCurrent
call super::create
this.st_user=create st_user
this.sle_user=create sle_user
this.st_password=create st_password
this.sle_password=create sle_password
this.cbx_remember=create cbx_remember
iCurrent=UpperBound(this.Control)
this.Control[iCurrent+1]=this.st_user
this.Control[iCurrent+2]=this.sle_user
this.Control[iCurrent+3]=this.st_password
this.Control[iCurrent+4]=this.sle_password
this.Control[iCurrent+5]=this.cbx_remember
end on
on w_login.destroy
call super::destroy
destroy(this.st_user)
destroy(this.sle_user)
destroy(this.st_password)
destroy(this.sle_password)
destroy(this.cbx_remember)
end on
type cb_ok from w_dialog`cb_ok within w_login
integer Y = 448
integer TabOrder = 40
end type
type cb_cancel from w_dialog`cb_cancel within w_login
integer Y = 448
integer TabOrder = 50
end type
type st_user from statictext within w_login
integer X = 64
integer Y = 80
integer Width = 336
integer Height = 64
string Text = "&User name:"
end type
type sle_user from singlelineedit within w_login
integer X = 416
integer Y = 64
integer Width = 760
integer Height = 88
integer TabOrder = 10
integer Limit = 40
end type
type st_password from statictext within w_login
integer X = 64
integer Y = 200
integer Width = 336
integer Height = 64
string Text = "&Password:"
end type
type sle_password from singlelineedit within w_login
integer X = 416
integer Y = 184
integer Width = 760
integer Height = 88
integer TabOrder = 20
boolean Password = true
integer Limit = 40
end type
type cbx_remember from checkbox within w_login
integer X = 416
integer Y = 312
integer Width = 760
integer Height = 72
integer TabOrder = 30
string Text = "&Remember my name"
end type
