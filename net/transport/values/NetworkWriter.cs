/*
 * Puts a presence byte before records, entities and behaviours, a count before collections, and a
 * registry id in place of an asset. Collections pass their elements to NetworkInternal, whose
 * codecs may call back into an overload here. NetworkReader expects the same layout, so a change
 * of order or width has to be made on both sides.
 */
using System.Collections;
using Newtonsoft.Json.Linq;

namespace Tarvel;

/// <summary>Writes the framework's own kinds of values on top of the plain ones.</summary>
public class NetworkWriter : EnginePort.NetworkWriter
{
    public void WriteEnum<T>(T value)
        where T : struct, Enum => Codec<T>.Value.Write(value, this, null, NetworkTypeNameHandling.None);

    /// <summary>
    /// None sends no type id, so the receiver must expect exactly the type of the value.
    /// </summary>
    public void Write(NetworkSerialisable? value) => Write(value, value?.GetType(), NetworkTypeNameHandling.None);

    public void Write(NetworkSerialisable? value, Type? declaredType, NetworkTypeNameHandling handling)
    {
        if (value is null)
            Write(false);
        else
            ValueCodec.Of(value.GetType()).WriteObject(value, this, declaredType, handling);
    }

    public void Write(NetworkEntity? entity)
    {
        Write(entity != null);
        if (entity != null)
            Write(entity.networkId);
    }

    public void Write(NetworkBehaviour? behaviour)
    {
        Write(behaviour != null);
        if (behaviour == null)
            return;
        // The reader takes 1 + 4 + 4 bytes: presence, entity id, then the behaviour's id within
        // that entity.
        Write(behaviour.NetworkEntity.networkId);
        Write(behaviour.SyncId);
    }

    public void Write(IList list, Type elementType, NetworkTypeNameHandling handling)
    {
        Write(list.Count);
        // The element type tells how to write a null element, and lets Auto leave out the type id
        // of records of just that type.
        foreach (var element in list)
            NetworkInternal.SerialiseObject(element, this, elementType, handling);
    }

    public void Write<T>(IList<T> list, NetworkTypeNameHandling handling)
    {
        Write(list.Count);
        for (var i = 0; i < list.Count; i++)
            NetworkInternal.Serialise(list[i], this, typeof(T), handling);
    }

    public void Write<TK, TV>(IDictionary<TK, TV> dictionary, NetworkTypeNameHandling handling)
    {
        Write(dictionary.Count);
        foreach (var (key, value) in dictionary)
        {
            NetworkInternal.Serialise(key, this, typeof(TK), handling);
            NetworkInternal.Serialise(value, this, typeof(TV), handling);
        }
    }

    public void Write(JObject document) => Write(document.ToString());

    /// <summary>
    /// An unregistered asset is logged and also sent as 0, so the receiver gets null.
    /// </summary>
    public void Write(IDataAsset? asset) =>
        Write(asset is null ? 0 : NetworkScriptableObjectRegistry.Instance.GetScriptableObjectNetworkId(asset));
}
