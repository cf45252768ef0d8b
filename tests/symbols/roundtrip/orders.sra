$KVExportHeader$orders.sra
forward
global type orders from application
end type
global transaction sqlca
end forward
global type orders from application
string AppName = "orders"
end type
global orders orders
on orders.create
AppName = "orders"
sqlca = create transaction
end on
on orders.destroy
destroy( sqlca )
end on
