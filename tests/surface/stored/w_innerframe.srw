$KVExportHeader$w_innerframe.srw
forward
global type w_innerframe from w_frame
end type
end forward
global type w_innerframe from w_frame
end type
global w_innerframe w_innerframe
on w_innerframe.create
call super::create
end on
on w_innerframe.destroy
call super::destroy
if IsValid(MenuID) then destroy(MenuID)
end on
type mdi_1 from w_frame`mdi_1 within w_innerframe
long BackColor=1073741824
end type
