[assembly: AssemblyFixture(typeof(Pictures.Studio))]
