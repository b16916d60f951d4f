namespace Tarvel;

/// <summary>What can be used again: a reset returns it to the state of a new one.</summary>
public interface IObjectPoolItem
{
    void PoolReset();
}
