$KVExportHeader$w_customers.srw
forward
global type w_customers from window
end type
type gs_list from gridsheet within w_customers
end type
type gs_page from gridsheet within w_customers
end type
end forward
global type w_customers from window
integer Width = 3120
integer Height = 2556
string Title = "Customers"
string MenuName = "m_main"
gs_list gs_list
gs_page gs_page
end type
global w_customers w_customers
on w_customers.create
if this.MenuName = "m_main" then this.MenuID = create m_main
this.gs_list=create gs_list
this.gs_page=create gs_page
this.Control[]={this.gs_list,&
this.gs_page}
end on
on w_customers.destroy
if IsValid(MenuID) then destroy(MenuID)
destroy(this.gs_list)
destroy(this.gs_page)
end on
type gs_list from gridsheet within w_customers
integer X = 32
integer Y = 32
integer Width = 3024
integer Height = 960
integer TabOrder = 10
string DataObject = "d_customers"
end type
type gs_page from gridsheet within w_customers
integer X = 32
integer Y = 1024
integer Width = 3024
integer Height = 1312
integer TabOrder = 20
string DataObject = "d_customer"
boolean HScrollBar = false
end type
