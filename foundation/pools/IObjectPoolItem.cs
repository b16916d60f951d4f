namespace Tarvel;

/// <summary>A pooled object that can be reset to the state of a new one.</summary>
public interface IObjectPoolItem
{
    void PoolReset();
}
