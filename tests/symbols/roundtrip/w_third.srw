$KVExportHeader$w_third.srw
forward
global type w_third from w_second
end type
end forward
global type w_third from w_second
integer Width = 2500
end type
global w_third w_third
on w_third.create
call super::create
end on
on w_third.destroy
call super::destroy
end on
type cbx_1 from w_second`cbx_1 within tabpage_1
boolean Checked = false
end type
type lb_1 from w_second`lb_1 within w_third
string Item[] = {"again"}
end type
