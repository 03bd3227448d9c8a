-- Runs once for each row of a scripted database; `self` is the row.

function ParseFromJsonString(text)
  Data = DataUtils.FromJson(text)
  self.Data = Data
end
