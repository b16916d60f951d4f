/// <summary>A reward table from which AIs get a cosmetic. Its file has the name of its class.</summary>
public abstract class AICustomisation<T, U> : RewardTable
    where T : AICustomisation<T, U>
    where U : Asset
{
    private static readonly Logger logger = Logging.GetLogger(typeof(T));

    public static T Instance => World.Current.Resources.Get<T>() ?? throw new InvalidDataException($"There is no {typeof(T).Name}.json");

    protected static IReadOnlyList<U> All => World.Current.Resources.GetAll<U>();

    public U GetRandomAsset()
    {
        if (GenerateRewards().FirstOrDefault()?.rewardType is U drawn)
            return drawn;
        logger.LogError($"Failed to get an AI {typeof(U).Name} from the reward table - choosing randomly from all mats with equal weight.");
        return All[World.Current.Random.Next(All.Count)];
    }
}

public sealed class AIPlaymats : AICustomisation<AIPlaymats, Playmat>
{
    private static readonly Logger logger = Logging.GetLogger(typeof(AIPlaymats));

    public Playmat GetOrderPlaymat(Order order)
    {
        if (All.FirstOrDefault(playmat => playmat.defaultPlaymatForOrder && playmat.order == order) is { } playmat)
            return playmat;
        logger.LogError($"Failed to get an {order} AI playmat from the reward table - choosing randomly.");
        return GetRandomAsset();
    }
}

public sealed class AICardBacks : AICustomisation<AICardBacks, CardBack>;
