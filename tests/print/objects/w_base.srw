$KVExportHeader$w_base.srw
forward
global type w_base from window
end type
type cb_ok from commandbutton within w_base
end type
end forward
type s_price from structure
	decimal {2} price
	long pieces[]
end type
global type w_base from window
integer Width = 900
integer Height = 600
string Title = "Base"
cb_ok cb_ok
end type
global w_base w_base
on w_base.create
this.cb_ok=create cb_ok
this.Control[]={this.cb_ok}
end on
on w_base.destroy
destroy(this.cb_ok)
end on
type cb_ok from commandbutton within w_base
integer X = 40
integer Y = 400
integer Width = 300
integer Height = 100
string Text = "&OK"
end type
event clicked;Close(parent)
end event
