using Newtonsoft.Json.Linq;

/// <summary>Takes every kind of argument from anyone.</summary>
public sealed class FuzzTarget : NetworkBehaviour
{
    public void Ask(int question, Action<int> onAnswer) => NetworkRPCWithReply<int>("Answer", question).HandleReply(onAnswer);

    [NetworkRPC]
    public int Answer(int question) => question;

    [NetworkRPC]
    public void TakeItem(Bag.Item item) => item.ToString();

    [NetworkRPC]
    public void TakeItems(List<Bag.Item> items, string[] names) => _ = items.Count + names.Length;

    [NetworkRPC]
    public void TakeDocument(JObject document, double number) => _ = document.Count + number;

    [NetworkRPC]
    public void TakeReferences(NetworkEntity entity, Bag bag, DayOfWeek day) => _ = (entity == null, bag == null, day);

    [NetworkRPC]
    public void TakeRest(int number, NetworkReader rest) => _ = number + rest.ReadInt64() + rest.ReadString().Length;
}
